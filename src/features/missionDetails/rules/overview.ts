import { appColors } from '@/core/palette';
import { compareNames } from '@/core/sorting';
import { getLocationCentre } from '@/features/map/rules/centres';
import { DDToDMS } from '@/features/map/rules/coordinateText';
import { hasMissionEnded } from '@/features/missions/rules/status';
import { type DisplayableMission, MissionStatus } from '@/features/missions/types';
import { MissionSubStep } from '@/features/missionWorkflow/types';
import { SortieStatus } from '@/features/sortie/types';

export enum OnTopFlightStatus {
  APPROVED = 'APPROVED',
  READY = 'READY',
  ON_SITE = 'ON SITE',
  READY_TO_FLY = 'READY TO FLY',
  FLYING = 'FLYING',
  ON_GROUND = 'ON GROUND',
  COMPLETED = 'COMPLETED',
  CANCELLED = 'CANCELLED',
  ABORTED = 'ABORTED',
  TAKEOVER_PRIMARY = 'TAKEOVER',
}

export type MissionFlag = { label?: OnTopFlightStatus; colour: string };

/** The progress of a mission on this device. */
export type Standing = {
  status?: MissionStatus;
  subStep?: MissionSubStep | null;
  sortieStatus?: SortieStatus | null;
  isDevicePrimaryRole: boolean;
  hasApproval: boolean;
};

const WHILE_FLYING: Record<SortieStatus, MissionFlag> = {
  [SortieStatus.NOT_STARTED]: { label: OnTopFlightStatus.READY_TO_FLY, colour: appColors.rtfColor },
  [SortieStatus.STARTED]: { label: OnTopFlightStatus.FLYING, colour: appColors.flyingColor },
  [SortieStatus.COMPLETED]: { label: OnTopFlightStatus.ON_GROUND, colour: appColors.onGroundColor },
  [SortieStatus.ABORTED]: { label: OnTopFlightStatus.ABORTED, colour: appColors.planned },
};

export const getOnTopFlightStatus = (standing: Standing): MissionFlag => {
  const { status, subStep, sortieStatus, isDevicePrimaryRole, hasApproval } = standing;
  const isLedElsewhere = !isDevicePrimaryRole && !hasMissionEnded(status);
  if (isLedElsewhere || subStep === MissionSubStep.TAKEOVER_PRIMARY_ROLE)
    return { label: OnTopFlightStatus.TAKEOVER_PRIMARY, colour: appColors.rtfColor };
  switch (status) {
    case MissionStatus.READY_TO_FLY:
    case MissionStatus.ACTIVATED:
    case MissionStatus.PREPARED:
      return { label: hasApproval ? OnTopFlightStatus.APPROVED : OnTopFlightStatus.READY, colour: appColors.rtfColor };
    case MissionStatus.ON_SITE:
      return { label: OnTopFlightStatus.ON_SITE, colour: appColors.rtfColor };
    case MissionStatus.FLYING:
      return WHILE_FLYING[sortieStatus ?? SortieStatus.NOT_STARTED] ?? WHILE_FLYING[SortieStatus.COMPLETED];
    case MissionStatus.DONE_FLYING:
      return { label: OnTopFlightStatus.ON_GROUND, colour: appColors.onGroundColor };
    case MissionStatus.COMPLETED:
      return { label: OnTopFlightStatus.COMPLETED, colour: appColors.completedColor };
    case MissionStatus.CANCELLED:
      return { label: OnTopFlightStatus.CANCELLED, colour: appColors.cancelledColor };
    case MissionStatus.FINALISED:
      return { colour: appColors.finalisedColor };
    default:
      return { colour: appColors.planned };
  }
};

/** The location's name, or its coordinates if the name is the same as the mission's. */
export const setupLocationName = ({ name, location }: Pick<DisplayableMission, 'name' | 'location'>): string => {
  if (!name || !location?.name || compareNames(name, location.name) !== 0) return location?.name ?? '';
  const centre = getLocationCentre(location);
  return centre ? `${DDToDMS(centre.latitude, false)}   ${DDToDMS(centre.longitude, true)}` : 'No Location Recorded';
};

const COVERING_ROUTES = ['documentation', 'insuranceSetup', 'requiredAttachment', 'approvalConditionsView'];

/** @public Whether the mission's dialogs have to wait under this route. The app checks the screen's focus instead. */
export const resumeSuppressModal = (routeName: string | undefined): boolean =>
  COVERING_ROUTES.includes(routeName ?? '');
