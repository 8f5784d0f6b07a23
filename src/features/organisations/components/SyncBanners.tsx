import { useEffect, useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import {
  getBackgroundOrgDetailsLoading,
  getOrgDetailsLoading,
  getSelectedOrgPlanMissionStatus,
} from '@/features/asyncState/selectors';
import { getNetworkConnected } from '@/features/device/selectors';
import { resolvePlanningBannerMessage } from '@/features/home/rules/planningAvailability';
import type { SyncBannerDismissal, SyncBannerEntry, SyncBannerKey, SyncBannerMode } from '@/features/home/types';
import { getSelectedOrg, getSelectedOrgName } from '@/features/missions/selectors/list';
import {
  clearMissionPlanningError,
  fetchMissionPlanningDetailsForOrg,
} from '@/features/planMission/actions/organisation';
import type { RootState } from '@/store/rootState';
import { resolveSyncBanners, syncBannerSettings } from '../rules/syncBanners';
import { bannerStyles } from './bannerStyles';
import { DismissibleErrorBanner } from './DismissibleErrorBanner';
import { LastUpdatedBanner } from './LastUpdatedBanner';

const OFFLINE_COPY = "You're offline. Showing data from the last update.";

const InfoBanner = ({ text, testID }: { text: string; testID?: string }) => (
  <View testID={testID} style={[bannerStyles.banner, bannerStyles.info, styles.info]}>
    <Text numberOfLines={2} style={[bannerStyles.infoText, styles.centred]}>
      {text}
    </Text>
  </View>
);

const getIsSyncingAll = (state: RootState) => getOrgDetailsLoading(state) || getBackgroundOrgDetailsLoading(state);

const SyncInfoLine = ({ missionListFailed }: { missionListFailed: boolean }) => {
  const orgId = useSelector(getSelectedOrg);
  const name = useSelector(getSelectedOrgName);
  const { status } = useSelector(getSelectedOrgPlanMissionStatus);
  const isSyncingAll = useSelector(getIsSyncingAll);
  const isConnected = useSelector(getNetworkConnected);

  if (isSyncingAll) return <InfoBanner text="Syncing all organisations…" />;
  if (typeof orgId !== 'number') return null;
  if (status === 'loading') return <InfoBanner text={`Syncing ${name || 'this organisation'}…`} />;
  if (status === 'error' || missionListFailed) return null;
  return isConnected ? <LastUpdatedBanner orgId={orgId} /> : <InfoBanner text={OFFLINE_COPY} testID="offlineBanner" />;
};

/** Banners that the user has dismissed stay hidden until there is a different failure. */
const useDismissedKeys = (
  failure: string,
  given: SyncBannerDismissal | undefined,
  onChange?: (dismissal: SyncBannerDismissal) => void,
) => {
  const [own, setOwn] = useState<SyncBannerDismissal>({ failure, keys: [] });
  const dismissal = given ?? own;
  const change = onChange ?? setOwn;
  const isOutdated = dismissal.failure !== failure && dismissal.keys.length > 0;
  useEffect(() => {
    if (isOutdated) change({ failure, keys: [] });
  }, [isOutdated, failure, change]);

  const keys = dismissal.failure === failure ? dismissal.keys : [];
  return { keys, dismiss: (key: SyncBannerKey) => change({ failure, keys: [...keys, key] }) };
};

/** A hook, so that the setting is read on every render. */
const useMode = (mode?: SyncBannerMode) => mode ?? syncBannerSettings.mode;

type Props = {
  missionListFailed: boolean;
  onRetryMissionList: () => void;
  mode?: SyncBannerMode;
  /** The dismissed banners, if a parent keeps them for longer than this component exists. */
  dismissal?: SyncBannerDismissal;
  onDismissalChange?: (dismissal: SyncBannerDismissal) => void;
};

/** Shows when the selected organisation was last synced, and what failed to sync. */
export const SyncBanners = ({ missionListFailed, onRetryMissionList, mode, dismissal, onDismissalChange }: Props) => {
  const dispatch = useDispatch();
  const orgId = useSelector(getSelectedOrg);
  const organisationName = useSelector(getSelectedOrgName) ?? undefined;
  const { status, error, failedSteps, failedWhileOffline } = useSelector(getSelectedOrgPlanMissionStatus);
  const failure = [orgId, status, error?.timestamp, error?.message, missionListFailed ? 'listFailed' : ''].join('|');
  const { keys, dismiss } = useDismissedKeys(failure, dismissal, onDismissalChange);

  const planningSync: SyncBannerEntry | false = typeof orgId === 'number' &&
    status === 'error' && {
      key: 'planningSync',
      organisationName,
      message: resolvePlanningBannerMessage(error, failedSteps, failedWhileOffline),
      onRetry: () => {
        dispatch(clearMissionPlanningError(orgId));
        dispatch(fetchMissionPlanningDetailsForOrg(orgId));
      },
    };
  const missionList: SyncBannerEntry | false = missionListFailed && {
    key: 'missionList',
    message: 'Failed to refresh mission list',
    onRetry: onRetryMissionList,
  };
  const { entries, isPlainText } = resolveSyncBanners([planningSync, missionList], useMode(mode));

  return (
    <View>
      <SyncInfoLine missionListFailed={missionListFailed} />
      {entries
        .filter(({ key }) => !keys.includes(key))
        .map(({ key, organisationName: name, message, onRetry }) =>
          isPlainText ? (
            <Text key={key} style={styles.plainText}>
              {name ? `${name}: ${message}` : message}
            </Text>
          ) : (
            <DismissibleErrorBanner
              key={key}
              visible
              organisationName={name}
              message={message}
              onRetry={onRetry}
              onDismiss={() => dismiss(key)}
            />
          ),
        )}
    </View>
  );
};

const styles = StyleSheet.create({
  info: { paddingVertical: moderateScale(8) },
  centred: { textAlign: 'center' },
  plainText: { ...commonFonts.textMediumDp16Black, textAlign: 'center' },
});
