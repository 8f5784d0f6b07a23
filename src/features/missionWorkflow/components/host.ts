/** A question with two answers, which the mission screen shows. */
export type Confirmation = {
  title: string;
  question: string;
  leftButtonText: string;
  onLeftButtonPress?: () => void;
  rightButtonText: string;
  onRightButtonPress: () => void;
  themeColor: string;
};

/**
 * What the mission screen does for the step panel. The panel reads the mission, its documentation and the
 * organisation's flags from the store.
 */
export type MissionStepsProps = {
  /** Another screen lies over the mission's: the open step panel is hidden meanwhile. */
  modalsSuppressed: boolean;
  isAbortingMission: boolean;
  isNextModalValidAfterAbortion: boolean;
  onPreparedPreDepartureMission: () => void;
  onStartMission: () => void;
  onStartSortie: () => void;
  onEndSortie: () => void;
  onSkipSortie: () => void;
  /** The flight is aborted as it stands: the panel holds no choice of pilot or RPA beside the flight's own. */
  onAbortSortie: () => void;
  onAbortMission: () => void;
  onEndMission: () => void;
  onBackToFly: () => void;
  onToggleDocumentation: () => void;
  prepareModal: (confirmation: Confirmation) => void;
};
