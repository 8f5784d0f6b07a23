import type { Context } from '../context';
import { rpaTypeMaintenance, rpaTypes } from '../demo/resources';
import type { Mission, MissionStatus } from '../types';
import type { MissionRecord } from '../world';
import { latestApproval } from './approvals';
import { withAddresses } from './jurisdictions';
import { missionNotices } from './notices';
import { isClosed } from './status';

const UNDER_WAY: MissionStatus[] = ['ON_SITE', 'FLYING', 'DONE_FLYING'];

const actionsOf = (mission: MissionRecord): Mission['availableActions'] => {
  const draft = mission.status === 'DRAFT';
  const canDelete = draft && mission.approvals.every(({ requestTime }) => requestTime === null);
  return {
    canEdit: draft && mission.approvals.every(({ status }) => status !== 'BEING_REVIEWED'),
    canDelete,
    canCancel: !isClosed(mission) && !canDelete,
    canComplete: UNDER_WAY.includes(mission.status),
  };
};

/** The mission as the app gets it. */
export const present = ({ world, publicUrl }: Context, mission: MissionRecord, userId: number): Mission => {
  const { kept, ...stored } = mission;
  const organisation = world.organisations.find(({ id }) => id === mission.organisationId);
  const crafts = mission.craftIds.flatMap((craftId) => world.crafts.find(({ id }) => id === craftId) ?? []);
  const types = crafts.map(({ rpaTypeId }) => rpaTypeId);
  const { airspaceJurisdiction } = mission.location;
  return {
    ...stored,
    location: {
      ...mission.location,
      airspaceJurisdiction: airspaceJurisdiction && withAddresses(airspaceJurisdiction, publicUrl),
    },
    organisationName: organisation?.name ?? '',
    crafts,
    craftNicknames: crafts.map(({ nickname }) => nickname),
    equipment: (organisation?.equipment ?? []).filter(({ id }) => kept.equipmentIds.includes(id)),
    rpaTypes: Object.fromEntries(rpaTypes.filter(({ id }) => types.includes(id)).map((type) => [type.id, type])),
    rpaTypeMaintenance: Object.fromEntries(
      Object.entries(rpaTypeMaintenance).filter(([type]) => types.includes(Number(type))),
    ),
    latestApproval: latestApproval(mission),
    missionNoticeList: missionNotices(world, mission, userId),
    availableActions: actionsOf(mission),
    ...kept.set,
  };
};
