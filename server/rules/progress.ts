import { omit } from 'es-toolkit';
import { personOf } from '../demo/people';
import type { MaintenanceLog } from '../types';
import { type MissionRecord, newId, type World } from '../world';
import { mergeAnswers } from './answers';
import type { CompleteCommand, FlyingCommand } from './commands';
import { acknowledge } from './notices';
import { mergeSorties } from './sorties';
import { moveOn, refuseClosed } from './status';
import { now, raise } from './time';

const store = (world: World, mission: MissionRecord, command: Omit<FlyingCommand, 'status'>): void => {
  if (command.actualStartTime !== undefined) mission.actualStartTime = command.actualStartTime;
  if (command.actualEndTime !== undefined) mission.actualEndTime = command.actualEndTime;
  const named = (one: { id: string; name?: string | null }) => ({ id: one.id, name: one.name ?? '' });
  if (command.unlistedPersonnel)
    mission.unlistedPersonnel = command.unlistedPersonnel.map(({ id, firstName, lastName }) => ({
      id,
      firstName: firstName ?? '',
      lastName: lastName ?? '',
    }));
  if (command.unlistedRpas) mission.unlistedRpas = command.unlistedRpas.map(named);
  if (command.unlistedBatterySets) mission.unlistedBatterySets = command.unlistedBatterySets.map(named);
  if (command.unlistedEquipment)
    mission.unlistedEquipment = command.unlistedEquipment.map((one) => ({
      ...named(one),
      category: one.category ?? null,
    }));
  if (command.sorties) mission.sorties = mergeSorties(world, mission, command.sorties);
  mission.kept.answers = mergeAnswers(mission.kept.answers, command.formResponses ?? {});
};

export const fly = (world: World, mission: MissionRecord, userId: number, command: FlyingCommand): void => {
  refuseClosed(mission);
  store(world, mission, command);
  for (const { missionApprovalId, acceptTime } of command.approvalAcceptanceList ?? []) {
    const approval = mission.approvals.find(({ id }) => id === missionApprovalId);
    if (approval?.status !== 'APPROVED') continue;
    Object.assign(approval, {
      status: 'ACCEPTED',
      acceptTime: acceptTime ?? now(),
      acceptedBy: personOf(userId) ?? null,
    });
  }
  acknowledge(world, mission, userId, command.noticeAcknowledgementList ?? []);
  // Only `complete` completes the mission, because only it brings the outcome.
  if (command.status !== 'DRAFT') moveOn(mission, command.status === 'COMPLETED' ? 'DONE_FLYING' : command.status);
  raise(mission);
};

const signOff = (world: World, mission: MissionRecord, list: CompleteCommand['serviceabilitySignoff']): void => {
  if (!list) return;
  const before = mission.serviceabilitySignoffs;
  mission.serviceabilitySignoffs = list.map(({ rpaId = null, unlistedRpaId = null, serviceability = null, reason }) => {
    const same = before.find(
      (one) => one.rpaId === rpaId && one.unlistedRpaId === unlistedRpaId && one.serviceability === serviceability,
    );
    if (same) return same;
    const signoff = { maintenanceLogId: null, rpaId, unlistedRpaId, serviceability, signoffTime: now() };
    if (rpaId === null || serviceability !== 'UNSERVICEABLE') return signoff;
    const log: MaintenanceLog = {
      id: newId(world),
      resourceCategory: 'CRAFT',
      resourceId: rpaId,
      safeToUse: false,
      requestTime: signoff.signoffTime,
      activities: [
        {
          tasks: [
            {
              notes: reason ?? '',
              taskType: null,
              component: { id: 0, designation: '', componentType: { name: 'RPA' } },
            },
          ],
        },
      ],
    };
    addMaintenance(world, mission, log);
    return { ...signoff, maintenanceLogId: log.id };
  });
};

/** Stores a maintenance log. An RPA that is not safe to use is out of service from then on. */
export const addMaintenance = (world: World, mission: MissionRecord, log: MaintenanceLog): void => {
  mission.maintenanceLogs.push(log);
  const craft = world.crafts.find(({ id }) => id === log.resourceId);
  if (craft && !log.safeToUse) craft.status = 'UNSERVICEABLE';
};

/** Completes the mission. The request may come again, because its reply can get lost. */
export const complete = (world: World, mission: MissionRecord, command: CompleteCommand): void => {
  refuseClosed(mission, 'COMPLETED');
  store(world, mission, omit(command, ['outcome', 'serviceabilitySignoff']));
  signOff(world, mission, command.serviceabilitySignoff);
  if (command.outcome !== undefined) mission.outcome = command.outcome;
  moveOn(mission, command.outcome === 'INCOMPLETE' ? 'CANCELLED' : 'COMPLETED');
  raise(mission);
};

export const cancel = (mission: MissionRecord): void => {
  if (mission.status === 'CANCELLED') return;
  refuseClosed(mission);
  moveOn(mission, 'CANCELLED');
  raise(mission);
};
