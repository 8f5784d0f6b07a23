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
 * The handlers and flags that the mission screen passes to the step panel. The panel reads the mission, its
 * documentation and the organisation's feature flags from the store.
 */
export type MissionStepsProps = {
  /** Another screen covers the mission screen. The open step panel is hidden until it closes. */
  modalsSuppressed: boolean;
  isAbortingMission: boolean;
  isNextModalValidAfterAbortion: boolean;
  onPreparedPreDepartureMission: () => void;
  onStartMission: () => void;
  onStartSortie: () => void;
  onEndSortie: () => void;
  onSkipSortie: () => void;
  /** Aborts the flight with the pilot and RPA that are stored in it. The panel holds no other choice. */
  onAbortSortie: () => void;
  onAbortMission: () => void;
  onEndMission: () => void;
  onBackToFly: () => void;
  onToggleDocumentation: () => void;
  prepareModal: (confirmation: Confirmation) => void;
};
