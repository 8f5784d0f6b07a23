import { type DisplayableMission, MissionStatus } from '../../features/missions/types';
import { ApprovalStatus } from '../../features/planMission/types';
import { DEVICE } from './crew';

const START = '2026-01-01T00:00:00.000Z';

/** A mission in the air, with conditions that the crew has to accept. */
export const flyingMission = (): DisplayableMission => ({
  id: 1,
  name: 'Survey',
  status: MissionStatus.FLYING,
  modificationTime: START,
  featureLevel: 1,
  modelVersion: 2,
  isDummy: false,
  missionContacts: [],
  missionRadioFrequencies: [],
  aerodromesOfInterest: [],
  additionalAuthorities: [],
  missionCrewDetails: [],
  craftIds: [],
  craftNicknames: [],
  crafts: [],
  equipment: [],
  sorties: [],
  approvals: [
    {
      id: 5,
      authorityId: 1,
      authorityWorkflowVersionId: 1,
      status: ApprovalStatus.APPROVED,
      conditions: [],
      maximumHeight: null,
      messageFromApprover: null,
      requestedBy: null,
      approvedBy: null,
      acceptedBy: null,
      requestTime: null,
      resolutionTime: null,
      acceptTime: null,
    },
  ],
  devices: [
    {
      deviceIdentifier: DEVICE,
      deviceName: 'Phone',
      role: 'PRIMARY_MISSION_DEVICE',
      startTime: START,
      endTime: null,
    },
  ],
  serviceabilitySignoffs: [],
  discussions: [],
  attachments: [],
  flightAttachments: {},
});
