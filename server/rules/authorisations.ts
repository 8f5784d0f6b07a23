import dayjs from 'dayjs';
import type { AirspaceAuthorisation } from '../types';
import type { MissionRecord } from '../world';
import { now } from './time';

/** An authorisation for the whole mission, granted unless `more` says otherwise. */
export const authorisationFor = (
  mission: MissionRecord,
  more: Partial<AirspaceAuthorisation> & { id: number },
): AirspaceAuthorisation => {
  const { identifier = '', authorityType } = mission.missionWorkflowVersion?.delegatedAuthority ?? {};
  const { abbreviation = '', identifierLabel = '' } = authorityType ?? {};
  const pilot = mission.missionCrewDetails.find(({ role }) => role.coreRole === 'PILOT_IN_COMMAND')?.person;
  return {
    status: 'APPROVED',
    validity: 'VALID',
    authorisationType: 'AUS_CASA_AUTHORISATION',
    updateTime: now(),
    startTime: mission.missionDate,
    endTime: dayjs(mission.missionDate).add(mission.missionEstimatedTime, 'second').toISOString(),
    maximumHeight: mission.maximumHeight ?? 400,
    conditionList: [],
    operatingArea: mission.location.features[0]?.geometry ?? { type: 'GeometryCollection', geometries: [] },
    operatorsCertificate: { identifier, authorityType: { abbreviation, identifierLabel } },
    rpic: { firstName: pilot?.firstName ?? '', lastName: pilot?.lastName ?? '' },
    ...more,
  };
};
