import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { BlankIndications } from '@/components/panels/BlankIndications';
import { getNetworkConnected } from '@/features/device/selectors';
import { isServerId } from '@/features/missions/rules/ids';
import type { DisplayableMission } from '@/features/missions/types';
import { listStyles } from '@/features/notices/components/styles';
import { getLockedReason } from '../rules/access';
import { notamKey } from '../rules/identity';
import type { MissionNotam } from '../types';
import { NotamDetailsModal } from './NotamDetailsModal';
import { NotamItem } from './NotamItem';
import { NotamsHeader, NotamsSlimBox } from './NotamsHeader';
import { NotamSearchModal } from './search/NotamSearchModal';
import { useNotamSearch } from './search/useNotamSearch';
import { useProviderLogin } from './search/useProviderLogin';
import { notamStyles, SPACE } from './styles';
import { useNotamSectionAccess } from './useNotamSectionAccess';

type Props = {
  mission: DisplayableMission | null | undefined;
  themeColor: string;
  /** The organisation's feature flag. */
  notamsEnabled: boolean;
  /** For the planning form. */
  compact?: boolean;
  openSearchOnMount?: boolean;
};

export const MissionNotamsSection = ({ mission, themeColor, notamsEnabled, compact, openSearchOnMount }: Props) => {
  const isOnline = useSelector(getNetworkConnected);
  const { access, enabled, visible } = useNotamSectionAccess(mission, notamsEnabled);
  const missionId = isServerId(mission?.id) ? mission.id : undefined;
  const login = useProviderLogin(access);
  const search = useNotamSearch({ missionId, needsLogin: login.isNeeded, openOnMount: Boolean(openSearchOnMount) });
  const [opened, setOpened] = useState<MissionNotam>();
  if (!visible) return null;

  const notams = mission?.notams ?? [];
  const slim = compact && notams.length === 0;
  const lockedReason = enabled ? getLockedReason(mission, isOnline) : undefined;
  const listing = { mission, enabled, isOnline, themeColor, integrationName: login.integrationName, onOpen: setOpened };
  const content = (
    <>
      <NotamsHeader
        slim={slim}
        showSearch={enabled}
        isConnected={isOnline}
        disabled={missionId === undefined}
        onSearch={search.open}
      />
      {lockedReason && <Text style={notamStyles.note}>{lockedReason}</Text>}
      {notams.map((notam) => (
        <NotamItem key={notamKey(notam)} notam={notam} listing={listing} />
      ))}
      {!compact && notams.length === 0 && (
        <BlankIndications message="No NOTAM on the Mission" style={listStyles.blank} />
      )}
    </>
  );
  // The dialogs are outside the frame, because the frame is replaced when the first NOTAM is added.
  return (
    <>
      {slim ? (
        <NotamsSlimBox>{content}</NotamsSlimBox>
      ) : (
        <View style={[listStyles.section, compact && styles.compact]}>{content}</View>
      )}
      {opened && <NotamDetailsModal notam={opened} themeColor={themeColor} onClose={() => setOpened(undefined)} />}
      {search.isOpen && !opened && <NotamSearchModal {...{ search, login, listing, lockedReason }} />}
    </>
  );
};

const styles = StyleSheet.create({ compact: { marginTop: SPACE / 2 } });
