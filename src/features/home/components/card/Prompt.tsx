import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { DroneLift } from '@/assets/imgs/missionDetails/DroneMoves';
import { ProIcon } from '@/components/icons/ProIcon';
import { moderateScale } from '@/core/sizes';
import { getOrgList, getSelectedOrg } from '@/features/missions/selectors/list';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { isMissionStarted } from '../../rules/missionSections';
import type { ServerMissionEntry } from '../../types';
import { PreDepartureInfoCard } from './PreDepartureInfoCard';
import { fonts, styles } from './styles';

const { READY_TO_FLY, ACTIVATED, PREPARED } = MissionStatus;
const STAGES = [
  { status: READY_TO_FLY, name: 'Ready' },
  { status: ACTIVATED, name: 'Activated' },
  { status: PREPARED, name: 'Prepared' },
];

const PreDeparture = ({ status }: { status: MissionStatus }) => (
  <PreDepartureInfoCard
    icon={
      <View style={styles.messageIcon}>
        <ProIcon name="house-person-leave" size={70} />
      </View>
    }
    content={
      <>
        <Text style={fonts.cautionText}>This mission has a Pre-Departure step</Text>
        <View style={own.stages}>
          <Text style={fonts.statusText}>Pre-Departure: </Text>
          {STAGES.map((stage) => (
            <View key={stage.name} style={[styles.status, stage.status === status && styles.currentStatus]}>
              <Text style={fonts.statusText}>{stage.name}</Text>
            </View>
          ))}
        </View>
      </>
    }
  />
);

const Running = ({ mission }: { mission: DisplayableMission }) => {
  const selectedOrg = useSelector(getSelectedOrg);
  const organisations = useSelector(getOrgList);
  // A mission planned offline does not contain its organisation's name yet.
  const name = mission.organisationName ?? organisations.find(({ id }) => id === mission.organisationId)?.name;
  const caution =
    mission.organisationId === selectedOrg
      ? 'Caution, you are still flying a mission!'
      : `Mission in progress in ${name ?? 'another organisation'}!`;
  return (
    <PreDepartureInfoCard
      icon={<DroneLift style={styles.cautionImage} />}
      content={<Text style={fonts.cautionText}>{`${caution}\nTap to re-enter the current mission`}</Text>}
    />
  );
};

/** A warning at the top of the card: the mission has a pre-departure step, or it is still in progress. */
export const Prompt = ({ status, mission, isPreDepartureRequired }: ServerMissionEntry) => {
  if (!status) return null;
  if (status === ACTIVATED || status === PREPARED || (status === READY_TO_FLY && isPreDepartureRequired))
    return <PreDeparture status={status} />;
  return isMissionStarted({ status }) ? <Running mission={mission} /> : null;
};

const own = StyleSheet.create({
  stages: { flexDirection: 'row', alignItems: 'center', flexWrap: 'wrap', marginTop: moderateScale(4) },
});
