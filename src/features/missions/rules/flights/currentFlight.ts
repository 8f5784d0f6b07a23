import { MissionMainStep, type MissionStep, MissionSubStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';
import type { Sortie } from '../../types';
import { findTwin } from './sortieTwins';

/** A flight that has landed is unfinished while its forms are being filled. */
const isUnfinished = ({ status }: Sortie, step: MissionStep | null | undefined) =>
  status === SortieStatus.NOT_STARTED ||
  status === SortieStatus.STARTED ||
  (step?.missionMainStep === MissionMainStep.POST_FLIGHT && step.missionSubStep !== MissionSubStep.FLIGHT_RECORDS);

/** The crew's actions mean the last flight: the one that was last `before` stays last until it is finished. */
export const keepCurrentLast = (sorties: Sortie[], before: Sortie[], step?: MissionStep | null): Sortie[] => {
  const current = findTwin(sorties, before.at(-1) ?? {});
  return current && isUnfinished(current, step)
    ? [...sorties.filter((sortie) => sortie !== current), current]
    : sorties;
};
