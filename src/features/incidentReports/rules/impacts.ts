import type { MissionId } from '@/features/missions/types';
import { Impacts, ImpactsGroups, type IncidentReportState } from '../types';

const { PEOPLE, RPA_PAYLOAD, THIRD_PARTY_PROPERTY, AIRSPACE_INFRASTRUCTURE } = ImpactsGroups;

/** The impacts in the order of their buttons. */
export const IMPACTS_PROPERTIES_MAP: Record<Impacts, { name: string; group: ImpactsGroups }> = {
  [Impacts.MINOR_INJURY_PERSON]: { name: 'Minor Injury to Person', group: PEOPLE },
  [Impacts.MAJOR_INJURY_PERSON]: { name: 'Serious Injury to Person', group: PEOPLE },
  [Impacts.MINOR_DAMAGE_RPA_PAYLOAD]: { name: 'Minor Damage to RPA / Payload', group: RPA_PAYLOAD },
  [Impacts.MAJOR_DAMAGE_RPA_PAYLOAD]: { name: 'Major Damage to RPA / Payload', group: RPA_PAYLOAD },
  [Impacts.EMERGENCY_EVASIVE_ACTION]: { name: 'Emergency Evasive Action Required', group: RPA_PAYLOAD },
  [Impacts.RPA_PAYLOAD_DESTROYED]: { name: 'RPA / Payload Destroyed', group: RPA_PAYLOAD },
  [Impacts.RPA_PAYLOAD_LOST]: { name: 'RPA / Payload Lost', group: RPA_PAYLOAD },
  [Impacts.MINOR_DAMAGE_PROPERTY]: { name: 'Minor Damage to Property', group: THIRD_PARTY_PROPERTY },
  [Impacts.MAJOR_DAMAGE_PROPERTY]: { name: 'Serious Damage to Property', group: THIRD_PARTY_PROPERTY },
  [Impacts.CONTROLLED_AIRSPACE_BREACH]: { name: 'Controlled Airspace Breach', group: AIRSPACE_INFRASTRUCTURE },
  [Impacts.DAMAGE_INFRASTRUCTURE]: { name: 'Damage to Infrastructure', group: AIRSPACE_INFRASTRUCTURE },
  [Impacts.DISRUPTION_SERVICE]: { name: 'Disruption of a Service', group: AIRSPACE_INFRASTRUCTURE },
  [Impacts.CONSEQUENTIAL_LOSS]: { name: 'Consequential Loss', group: AIRSPACE_INFRASTRUCTURE },
  [Impacts.OTHER_CONSEQUENCE]: { name: 'Other Consequence', group: AIRSPACE_INFRASTRUCTURE },
};

const IN_ORDER = Object.keys(IMPACTS_PROPERTIES_MAP) as Impacts[];

export const impactsOf = (group: ImpactsGroups) =>
  IN_ORDER.filter((impact) => IMPACTS_PROPERTIES_MAP[impact].group === group);

/** The one impact that a report names: of all that are marked, the one that comes first in the table above. */
export const reportedImpact = (marked: Impacts[]) => IN_ORDER.find((impact) => marked.includes(impact));

/** The impacts that are shown as marked in a mission. Those of another mission's report are not shown. */
export const markedImpacts = (
  { marked, begunIn, newIncidentReport: { body } }: IncidentReportState,
  missionId: MissionId | null,
): Impacts[] => {
  if (begunIn.missionId !== missionId && body.missionId !== missionId) return [];
  return marked ?? (body.impacts ? [body.impacts] : []);
};
