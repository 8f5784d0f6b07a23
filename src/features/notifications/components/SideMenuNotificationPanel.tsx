import { partition } from 'es-toolkit';
import { type ReactElement, useEffect, useState } from 'react';
import { SectionList, StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons';
import { BackButton } from '@/components/buttons/BackButton';
import { TouchableOpacity } from '@/components/buttons/presses';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { commonFonts } from '@/components/styles/fonts';
import { flex } from '@/components/styles/layout';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import {
  getNotificationUserNotificationsLoading,
  getNotificationUserNotificationsSyncing,
} from '@/features/asyncState/selectors';
import {
  clearAllUserNotifications,
  fetchUserNotificationsLoadMore,
  markAllUserNotificationsAsReadOffline,
  selectMissionFromNotification,
} from '../actions';
import { getAllUserNotifications } from '../selectors';
import { ActionableItem, NoItems, NonActionableItem } from './NotificationSections';

const TABS = { current: 'Current', history: 'History' };
type Tab = keyof typeof TABS;

const Tabs = ({ selected, onSelect }: { selected: Tab; onSelect: (tab: Tab) => void }) => (
  <View accessibilityRole="tablist" style={flex.row}>
    {(Object.keys(TABS) as Tab[]).map((tab) => (
      <TouchableOpacity
        key={tab}
        accessibilityRole="tab"
        aria-selected={tab === selected}
        onPress={() => onSelect(tab)}
        style={[styles.tab, tab === selected && styles.selectedTab]}
      >
        <Text style={tab === selected ? commonFonts.textBoldDp16Black : commonFonts.textRegularDp16Black}>
          {TABS[tab]}
        </Text>
      </TouchableOpacity>
    ))}
  </View>
);

const TabContent = ({ tab, header }: { tab: Tab; header: ReactElement }) => {
  const dispatch = useDispatch();
  // The list is stored with the newest first.
  const [history, current] = partition(useSelector(getAllUserNotifications), (one) =>
    Boolean(one.read || one.markAsReadOffline),
  );
  const shown = { current, history }[tab];
  const [actionable, others] = partition(shown, ({ orvane }) => orvane);
  const sections = [
    { key: 'actionable', data: actionable, ...ActionableItem },
    { key: 'others', data: others, ...NonActionableItem },
  ].filter(({ data }) => data.length > 0);
  const button = (title: string, create: () => { type: string }) => (
    <Button title={title} onPress={() => dispatch(create())} style={styles.button} titleStyle={styles.buttonTitle} />
  );
  return (
    <SectionList
      sections={sections}
      keyExtractor={({ localId }) => localId}
      initialNumToRender={20}
      stickySectionHeadersEnabled={false}
      ListHeaderComponent={header}
      ListEmptyComponent={
        <View style={styles.section}>
          <NoItems />
        </View>
      }
      renderSectionHeader={({ section: { Title } }) => (
        <View style={styles.section}>
          <Title />
        </View>
      )}
      renderItem={({ item, section: { Card } }) => (
        <View style={styles.entry}>
          <Card notification={item} />
        </View>
      )}
      ListFooterComponent={
        <View style={[styles.section, styles.buttons]}>
          {shown.length > 0 && button('Load More', fetchUserNotificationsLoadMore)}
          {button('Mark All Read', markAllUserNotificationsAsReadOffline)}
          {button('Clear Notifications', clearAllUserNotifications)}
        </View>
      }
    />
  );
};

type Props = { isDrawerOpen: boolean; onClosePress: () => void };

/** The user's notifications. While the panel is closed, it renders nothing and only remembers the selected tab. */
export const SideMenuNotificationPanel = ({ isDrawerOpen, onClosePress }: Props) => {
  const dispatch = useDispatch();
  const [tab, setTab] = useState<Tab>('current');
  const isLoading = useSelector(getNotificationUserNotificationsLoading);
  const isBusy = useSelector(getNotificationUserNotificationsSyncing) || isLoading;
  useEffect(
    () => (isDrawerOpen ? () => void dispatch(selectMissionFromNotification(null)) : undefined),
    [dispatch, isDrawerOpen],
  );
  if (!isDrawerOpen) return null;
  return (
    <View style={styles.panel}>
      {/* Hidden instead of removed, so that the list keeps its scroll position after "Load More". */}
      <View aria-hidden={isBusy} style={[flex.flex_1, isBusy && styles.hidden]}>
        <TabContent
          tab={tab}
          header={
            <>
              <View style={styles.header}>
                <View style={styles.close} />
                <Text accessibilityRole="header" style={styles.title}>
                  Your Notifications
                </Text>
                <BackButton
                  fades
                  color={appColors.gray3}
                  accessibilityLabel="Close notifications"
                  onPress={onClosePress}
                  style={styles.close}
                />
              </View>
              <Tabs selected={tab} onSelect={setTab} />
            </>
          }
        />
      </View>
      {isBusy && <LoadingScreen icon="bell" text="Loading..." statusColor={appColors.brandPrimaryDarker} />}
    </View>
  );
};

const TOUCH = moderateScale(48);

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: appColors.defaultSelectorBackgroundColor },
  hidden: { opacity: 0, pointerEvents: 'none' },
  header: { flexDirection: 'row', alignItems: 'center', padding: moderateScale(4) },
  title: { ...commonFonts.textBoldDp20Black, flex: 1, textAlign: 'center' },
  close: { width: TOUCH, height: TOUCH, alignItems: 'center', justifyContent: 'center' },
  tab: {
    flex: 1,
    minHeight: TOUCH,
    alignItems: 'center',
    justifyContent: 'center',
    borderBottomWidth: 1,
    borderBottomColor: appColors.descriptionLine,
  },
  selectedTab: { borderBottomWidth: moderateScale(3), borderBottomColor: appColors.brandPrimaryDarker },
  section: { paddingTop: moderateScale(20), paddingHorizontal: '5%' },
  entry: { paddingTop: moderateScale(8), paddingHorizontal: '5%' },
  buttons: { gap: moderateScale(10), paddingBottom: moderateScale(16) },
  button: { borderWidth: 1, borderColor: appColors.continueBlue, backgroundColor: appColors.white },
  buttonTitle: { color: appColors.continueBlue },
});
