import type { MissionId } from '@/features/missions/types';
import type { MissionSubStep } from '@/features/missionWorkflow/types';
import type { Authority } from '@/features/planMission/types';

export type NFCProps = {
  NFCSupportedStatus: boolean;
  /** The last tag read. */
  NFCTagId: string;
  /** Whether that tag belongs to an RPA of the mission. */
  NFCStatus: boolean;
};

/** The workflow step that was last reported with its end time. */
export type MissionStepsAnalytics = {
  missionId?: MissionId;
  step: MissionSubStep;
  endTime: string;
};

/** A running recording of a test flight log. */
export type DummyFlightLogging = {
  missionId?: number;
  unsavedMissionId?: string;
  sortieId?: number;
  unsavedSortieId?: string;
  dummyLogfileName: string;
  count: number;
};

/** The state of the open mission's screen. The mission's own data is stored elsewhere. */
export type MissionDetailsState = {
  NFCProps: NFCProps;
  updateDuration: {
    visible: boolean;
    /** Whole seconds. */
    currentDuration: number;
    mins: string;
    secs: string;
  };
  missionDetailsExpandable: { expandableCollapsed: boolean };
  editDurationModalVisible: boolean;
  modalVisible: boolean;
  /** Delegated authority first, then the workflow's additional ones, then the mission's. */
  authorities: Authority[];
  isBatterySearchVisible: boolean;
  notamsErrorCode?: string;
  /** The serviceability reason being typed. */
  inputText: string;
  missionStepsAnalytics?: MissionStepsAnalytics;
  dummyFlightLogging?: DummyFlightLogging;
};

export const initialMissionDetailsState: MissionDetailsState = {
  NFCProps: { NFCSupportedStatus: false, NFCTagId: '', NFCStatus: false },
  updateDuration: { visible: false, currentDuration: 0, mins: '', secs: '' },
  missionDetailsExpandable: { expandableCollapsed: true },
  editDurationModalVisible: false,
  modalVisible: false,
  authorities: [],
  isBatterySearchVisible: false,
  inputText: '',
};
