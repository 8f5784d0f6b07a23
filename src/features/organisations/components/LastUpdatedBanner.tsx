import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { TouchableOpacity } from '@/components/buttons/presses';
import { useNow } from '@/components/hooks/useNow';
import { useOrgDateFormatting } from '@/components/hooks/useOrgDateFormatting';
import { useWindow } from '@/components/hooks/useWindow';
import { IconFA } from '@/components/icons/IconFA';
import { ConnectedAdvancedModal } from '@/components/modals';
import { commonFonts } from '@/components/styles/fonts';
import { BaseTextTicker } from '@/components/texts/BaseTextTicker';
import { MarkdownText } from '@/components/texts/MarkdownText';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { makeGetPlanMissionOrgStatus } from '@/features/asyncState/selectors';
import { getMissionsUpdatedAt, getOrgList, getOrgUpdatedAt } from '@/features/missions/selectors/list';
import { syncCurrentOrg } from '@/features/planMission/actions/organisation';
import type { RootState } from '@/store/rootState';
import { isStale, oldestUpdate } from '../rules/syncAge';
import { bannerStyles, infoTextColour } from './bannerStyles';

const introduction = `"Org last synced" is the last time this organisation was fully up to date on this device:

- its details: aircraft, workflows, battery sets, workgroups, projects and objectives
- LOTAMs
- your missions

`;

const LAST_UPDATED_COPY = {
  lastUpdated: 'Org last synced',
  notSyncedYet: 'not synced yet',
  seeMore: 'See more',
  syncButton: 'Sync',
  infoHeader: 'Sync',
  infoSingleOrg: `${introduction}Sync updates this organisation and your missions. Pull to refresh does the same.`,
  infoSeveralOrgs: `${introduction}Sync updates only this organisation and your missions. Pull to refresh syncs all of your organisations.`,
};

/** Shows when the organisation was last synced, with a button to sync it if that was long ago. */
export const LastUpdatedBanner = ({ orgId }: { orgId: number }) => {
  const dispatch = useDispatch();
  const { formatDateTime } = useOrgDateFormatting();
  const orgUpdatedAt = useSelector((state: RootState) => getOrgUpdatedAt(state, orgId));
  const missionsUpdatedAt = useSelector(getMissionsUpdatedAt);
  const { failedWhileOffline } = useSelector(makeGetPlanMissionOrgStatus(orgId));
  const hasSeveralOrgs = useSelector(getOrgList).length > 1;
  const [isExplained, setIsExplained] = useState(false);
  const now = useNow();
  const { isLandscape } = useWindow();

  const isDue = failedWhileOffline || isStale(orgUpdatedAt, now) || isStale(missionsUpdatedAt, now);
  const updatedAt = oldestUpdate(orgUpdatedAt, missionsUpdatedAt);
  const time = updatedAt ? formatDateTime(updatedAt) : LAST_UPDATED_COPY.notSyncedYet;
  const text = `${LAST_UPDATED_COPY.lastUpdated}: ${time}`;

  return (
    <View testID="lastUpdatedBanner" style={[bannerStyles.banner, bannerStyles.info, styles.banner]}>
      <View testID="lastUpdatedText" style={styles.text}>
        {isLandscape ? (
          // In the narrow column of a phone in landscape, a scrolling text would show the time only for moments.
          <Text style={bannerStyles.infoText}>{text}</Text>
        ) : (
          <BaseTextTicker text={text} fontStyle={bannerStyles.infoText} />
        )}
      </View>
      <TouchableOpacity
        testID="lastUpdatedSeeMore"
        accessibilityRole="button"
        accessibilityLabel="What does org last synced mean?"
        onPress={() => setIsExplained(true)}
        style={[bannerStyles.target, styles.button]}
      >
        <Text style={[bannerStyles.infoText, styles.underlined]}>{LAST_UPDATED_COPY.seeMore}</Text>
      </TouchableOpacity>
      {isDue && (
        <TouchableOpacity
          testID="lastUpdatedSync"
          accessibilityRole="button"
          accessibilityLabel="Sync this organisation"
          onPress={() => dispatch(syncCurrentOrg(orgId, 'manual'))}
          style={[bannerStyles.target, styles.button]}
        >
          <View style={styles.outline}>
            <Text style={styles.sync}>{LAST_UPDATED_COPY.syncButton}</Text>
          </View>
        </TouchableOpacity>
      )}
      <ConnectedAdvancedModal
        isVisible={isExplained}
        header={LAST_UPDATED_COPY.infoHeader}
        themeColor={appColors.brandPrimaryDarker}
        customerIcon={
          <IconFA
            type="FontAwesome6"
            name="arrows-rotate"
            size={moderateScale(25)}
            color={getTextColorOnFill(appColors.brandPrimaryDarker)}
          />
        }
        hideLeftButton
        rightButtonText="OK"
        onCloseModal={() => setIsExplained(false)}
      >
        <ScrollView contentContainerStyle={styles.explanation}>
          <Text testID="lastUpdatedModalTime" style={commonFonts.textBoldDp16Black}>
            {text}
          </Text>
          <MarkdownText text={hasSeveralOrgs ? LAST_UPDATED_COPY.infoSeveralOrgs : LAST_UPDATED_COPY.infoSingleOrg} />
        </ScrollView>
      </ConnectedAdvancedModal>
    </View>
  );
};

const styles = StyleSheet.create({
  banner: { flexDirection: 'row', alignItems: 'center', paddingRight: moderateScale(4) },
  text: { flex: 1 },
  button: { paddingHorizontal: moderateScale(6) },
  underlined: { textDecorationLine: 'underline' },
  outline: {
    paddingVertical: moderateScale(4),
    paddingHorizontal: moderateScale(10),
    borderWidth: 1,
    borderRadius: 6,
    borderColor: infoTextColour,
  },
  sync: { ...commonFonts.textMediumDp14White, fontSize: moderateScale(12), color: infoTextColour },
  explanation: { padding: moderateScale(10), gap: moderateScale(10) },
});
