import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { Overlay } from '@/components/modals/Overlay';
import { commonFonts } from '@/components/styles/fonts';
import { AIRSPACE_CHECK_NOTIFICATIONS } from '@/core/constants/analyticsEvents';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { updateNotificationReadFlag } from '@/features/notifications/actions';
import {
  getHelpResources,
  HELP_AND_RESOURCES,
  type HelpCard,
  type HelpResource,
} from '@/features/notifications/rules/guidance';
import { getJurisdictionNotifications } from '@/features/notifications/selectors';
import { NOTIFICATIONS_TAB_BUTTONS } from '../../rules/labels';
import { DEFAULT_RULESET, matchRuleset, rulesetToOperatorType } from '../../rules/rulesets';
import { getAirspaceCheckJurisdiction, getAirspaceCheckParamRuleset } from '../../selectors';
import { executeMarkdownLink } from '../../service/executeMarkdownLink';
import { OptionButton } from '../conditions/OptionButton';
import { TabRow } from '../TabRow';
import { useAirspaceEvent } from '../useAirspaceEvent';

const LinkCard = ({ title, body, button, url, onOpen }: HelpCard & { onOpen?: () => void }) => (
  <View style={styles.card}>
    <Text accessibilityRole="header" style={styles.title}>
      {title}
    </Text>
    <Text style={commonFonts.textRegularDp14Black}>{body}</Text>
    <OptionButton
      isFilled
      title={button}
      onPress={() => {
        onOpen?.();
        executeMarkdownLink(url);
      }}
    />
  </View>
);

/** Marks the notifications as read when the tab is closed. */
const NotificationsTab = () => {
  const dispatch = useDispatch();
  const jurisdiction = useSelector(getAirspaceCheckJurisdiction);
  const ruleset = useSelector(getAirspaceCheckParamRuleset) ?? DEFAULT_RULESET;
  const shown = useSelector(getJurisdictionNotifications)?.filter(({ operatorTypes }) =>
    matchRuleset(ruleset, operatorTypes),
  );

  const markRead = useEffectEvent(() => {
    const operatorType = rulesetToOperatorType(ruleset);
    if (jurisdiction && operatorType) dispatch(updateNotificationReadFlag(jurisdiction, operatorType, true));
  });
  useEffect(() => () => markRead(), []);

  if (!shown?.length) return <Text style={styles.blank}>No Current Notifications</Text>;
  return shown.map(({ hashCode, title, body, url }, index) => (
    <LinkCard key={`${hashCode} ${index}`} title={title} body={body} url={url} button="Visit Website" />
  ));
};

const HelpAndResourcesTab = () => {
  const log = useAirspaceEvent(AIRSPACE_CHECK_NOTIFICATIONS);
  const resources = getHelpResources(useSelector(getAirspaceCheckJurisdiction));
  const [selected, setSelected] = useState<HelpResource>('CASA');
  return (
    <>
      <View style={styles.resources}>
        {resources.map((resource) => (
          <Button
            key={resource}
            autoHeight
            title={resource}
            color={resource === selected ? appColors.brandPrimaryDarker : appColors.white}
            titleStyle={commonFonts.textMediumDp14Black}
            style={[styles.resource, resource !== selected && styles.outlined]}
            onPress={() => {
              log('help_and_resources_selected', { resource });
              setSelected(resource);
            }}
          />
        ))}
      </View>
      {resources.includes(selected) &&
        HELP_AND_RESOURCES[selected].map((card) => (
          <LinkCard
            key={card.title}
            {...card}
            onOpen={() => log('help_and_resources_link_opened', { link: card.button })}
          />
        ))}
    </>
  );
};

export const NotificationsDrawer = ({ onClose }: { onClose: () => void }) => {
  const log = useAirspaceEvent(AIRSPACE_CHECK_NOTIFICATIONS);
  const [openTab, setOpenTab] = useState(0);
  return (
    <Overlay label="Notifications and help" onPressOutside={onClose} style={styles.layer}>
      <View style={styles.drawer}>
        <TabRow
          tabs={NOTIFICATIONS_TAB_BUTTONS.map((tab) => ({ ...tab, width: tab.index === openTab ? 1.2 : 0.8 }))}
          openIndex={openTab}
          onPress={(index) => {
            log(index === 0 ? 'notifications_tab_selected' : 'help_and_resources_tab_selected');
            setOpenTab(index);
          }}
        />
        <ScrollView key={openTab} contentContainerStyle={styles.content}>
          {openTab === 0 ? <NotificationsTab /> : <HelpAndResourcesTab />}
        </ScrollView>
      </View>
    </Overlay>
  );
};

const GAP = moderateScale(10);

const styles = StyleSheet.create({
  layer: { alignItems: 'center', justifyContent: 'center' },
  drawer: { width: '90%', height: '65%', borderRadius: GAP, backgroundColor: appColors.defaultSelectorBackgroundColor },
  content: { gap: GAP, padding: GAP },
  card: { gap: GAP, padding: moderateScale(14), borderRadius: GAP, backgroundColor: appColors.white },
  title: { ...commonFonts.textBoldDp20Black, textAlign: 'center' },
  blank: { ...commonFonts.textMediumDp16Gray2, textAlign: 'center', marginTop: moderateScale(40) },
  resources: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
  resource: { minHeight: moderateScale(44), paddingHorizontal: moderateScale(14), borderRadius: moderateScale(22) },
  outlined: { borderWidth: 1, borderColor: appColors.black },
});
