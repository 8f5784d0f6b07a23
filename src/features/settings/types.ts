export enum UploadingStatus {
  NOT_START = 'not_start',
  DISCONNECTED = 'disconnected',
  UPLOADING = 'uploading',
  UPLOADED = 'uploaded',
  FAILED = 'failed',
}

/** The texts of the dialog that shows the state of a debug report. */
export const DEBUG_REPORT_MODAL_MPA: Record<UploadingStatus, { header: string; text: string }> = {
  [UploadingStatus.NOT_START]: { header: '', text: '' },
  [UploadingStatus.DISCONNECTED]: { header: 'NETWORK DISCONNECTED', text: 'Please check the network connection.' },
  [UploadingStatus.UPLOADING]: { header: 'UPLOADING', text: 'A debug report is sending to support to analyse.' },
  [UploadingStatus.UPLOADED]: { header: 'SUCCESS', text: 'A debug report has been sent to support to analyse.' },
  [UploadingStatus.FAILED]: {
    header: 'SOMETHING WENT WRONG',
    text: 'A debug report failed to be sent to support to analyse.',
  },
};

export type OrvaneRelease = {
  version: string;
  /** The build environment that the release is made for. */
  flavour: string;
  /** Lowest Android API level. */
  minimumSdk?: number | null;
  /** Markdown. */
  changes: string;
  download: string;
};

export type OrvaneStatusResponse = {
  version: string;
  componentVersionMap: Record<string, string>;
  timestamp: string;
};

export type SettingsState = {
  status: UploadingStatus;
  releaseInfo: OrvaneRelease[];
  message: string;
  error: string;
  statusResponse?: OrvaneStatusResponse;
};

export const initialSettingsState: SettingsState = {
  status: UploadingStatus.NOT_START,
  releaseInfo: [],
  message: '',
  error: '',
};

export type SystemSettingsState = { isAutoSync: boolean };

export const initialSystemSettingsState: SystemSettingsState = { isAutoSync: true };

export type PrivacySettingsState = {
  /** Crash reports and performance data may be sent. */
  allowPerformanceData: boolean;
  /** Product-analytics events may be sent. */
  allowProductData: boolean;
};

export const initialPrivacySettingsState: PrivacySettingsState = {
  allowPerformanceData: true,
  allowProductData: false,
};
