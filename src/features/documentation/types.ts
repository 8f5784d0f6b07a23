import type { OpenedFlight } from '@/features/missions/rules/flights/sortieTwins';
import type { MissionId, MissionOutcome, MissionStatus } from '@/features/missions/types';
import type { MissionSubStep, WorkflowStep } from '@/features/missionWorkflow/types';

// ---- Forms

export type ControlType =
  | 'text'
  | 'textarea'
  | 'number'
  | 'range'
  | 'single-select'
  | 'warning'
  | 'info'
  | 'boolean'
  | 'calculated'
  | 'warning-with-acknowledgement'
  | 'checkbox'
  | 'image';

export type Comparator = 'EQUAL' | 'NOT_EQUAL' | 'GT' | 'GTE' | 'LT' | 'LTE' | 'BETWEEN' | 'NOT_BETWEEN';

export type DisplayCondition = {
  subjectControlId: number;
  comparator: Comparator;
  /** The value to compare with, or the lower and the upper bound. */
  values: string[];
};

export type FormControl = {
  id: number;
  type: ControlType;
  label: string;
  description: string;
  required: boolean;
  prefill?: string[];
  config?: { min?: number | string | null; max?: number | string | null; operator?: string };
  options?: { value: string; name: string }[];
  displayCondition?: DisplayCondition | null;
  inputControlIds?: number[];
};

export type FormSection = {
  id: number;
  name: string;
  description: string;
  repeatingGroup: boolean;
  controls: FormControl[];
};

export type FormDefinition = {
  formId: number;
  formVersionId: number;
  formName: string;
  /**
   * A key made of the step, the requiring entity and the form. The device adds it, as the server's definitions have
   * none.
   */
  localId: string;
  sections: FormSection[];
};

/** Answers by control id; entry i belongs to the i-th repetition of the section, '' is unanswered. */
export type FormValues = Record<string, string[]>;

/** The RPA, if the documentation is required for each RPA; otherwise nulls. */
export type RelatedEntity = { relatedEntityType: string | null; relatedEntityId: number | null };

export type RequiringEntity = { requiringEntityType: string; requiringEntityId: number };

export type NamedRequiringEntity = RequiringEntity & { name: string };

export type FormResponse = RelatedEntity &
  RequiringEntity & {
    /** The name of the requiring entity, or the nickname of the RPA. */
    name: string | null;
    formId: number;
    formVersionId: number;
    formName: string;
    localId: string;
    step: WorkflowStep;
    /** The sections of the form as they were when it was answered. */
    sections: FormSection[];
    values: FormValues;
    submittedTime: string | null;
    completed: boolean;
    needsSync?: boolean;
    /**
     * The server's answer counts instead of this one. Either the fetched documentation includes this one, or it was
     * held back because of another device's.
     */
    isSuperseded?: true;
    /**
     * The answers that the crew saw in the form when it typed this response, and when it typed earlier ones that were
     * never sent.
     */
    seenValues?: FormValues[];
    /**
     * The answers that another device has sent without the crew seeing them here. The crew still has to choose between
     * the two.
     */
    overtakenBy?: FormValues;
    /**
     * The answer belongs to a workflow that is not chosen in the plan now. It is not sent, and does not count as
     * unsent, until that workflow is chosen again.
     */
    isSetAside?: true;
  };

export type FormResponsesByStep = Partial<Record<WorkflowStep, FormResponse[]>>;

export type FormResponsesByForm = Record<number, FormResponse[]>;

export type Progress = { total: number; progress: number };

// ---- What a mission requires

export type RequiredForm = RequiringEntity & {
  entity: FormDefinition;
  required: boolean;
  prefill: boolean;
  progress?: Progress;
  completed?: boolean;
};

/** One required set of photos. */
export type Requirement = RequiringEntity & {
  entity: { id: number; name: string; instructions: string; minimumInstances: number };
  progress?: Progress;
  completed?: boolean;
};

export type StepRequirements = { forms: RequiredForm[]; attachments: Requirement[] };

export type StepRequirementsByStep = Partial<Record<WorkflowStep, StepRequirements>>;

/** The properties of a draft that decide which forms it needs. */
export type DocumentationQuestion = {
  missionId: MissionId;
  missionWorkflowVersionId: number | null;
  craftIds: number[];
  approvalIds: number[];
  authorityIds: number[];
};

export type ServerDocumentation = {
  /** Absent until the mission is on the server. */
  missionId?: number;
  missionRequiringEntities: NamedRequiringEntity[];
  missionRequiredDocumentation: StepRequirementsByStep;
  /** By approval id. */
  missionApprovalRequiredDocumentation: Record<number, StepRequirementsByStep>;
  /** By RPA type id. The entry 0 applies to every type without one of its own. */
  rpaModelRequiredDocumentation: Record<number, StepRequirementsByStep>;
  missionDocumentation: { formResponses?: FormResponsesByStep };
  /** The state of the draft for which the documentation was fetched. */
  question?: DocumentationQuestion;
  /** The mission's `modificationTime` when the documentation was requested. */
  missionTime?: string;
};

export type RequiredDocumentationEntry = RelatedEntity &
  StepRequirements & {
    /** Absent on the entries of RPAs. */
    id?: number;
    entityType?: string;
    name: string | null;
    formResponses?: FormResponsesByForm;
    previousFormResponses?: FormResponsesByForm;
  };

export type RequiredDocumentation = Partial<Record<WorkflowStep, RequiredDocumentationEntry[]>>;

export type DocumentationTitle =
  'Pre-submit' | 'Pre-departure' | 'Pre-mission' | 'Pre-flight' | 'Flying' | 'Post-flight' | 'Post-mission';

/** The action that is dispatched, with the answers added, when the user has finished a form. */
export type DocumentationCompletedAction = {
  type: string;
  payload: {
    missionId: MissionId;
    step: WorkflowStep;
    formResponses: FormResponse[];
    status?: MissionStatus;
    outcome?: MissionOutcome | null;
    requiredDone?: boolean;
    flight?: OpenedFlight;
  };
};

export type StepDocumentation = {
  step: WorkflowStep;
  documentation: RequiredDocumentationEntry[];
  calculatedProgress: Progress;
  onDocumentationCompletedAction: DocumentationCompletedAction | null;
  documentationTitle: DocumentationTitle | '';
};

export type MissionDocumentationProgress = {
  preSubmitDocumentation: StepDocumentation;
  preDepartureDocumentation: StepDocumentation;
  preMissionDocumentation: StepDocumentation;
  preFlightDocumentation: StepDocumentation;
  flyingDocumentation: StepDocumentation;
  postSortieDocumentation: StepDocumentation;
  postMissionDocumentation: StepDocumentation;
  missionApprovalDocumentation: StepDocumentation;
};

// ---- What the user has open

/** The id that the device has given the flight, or else the server's. */
export type FlightId = string | number;

/** Identifies a form of a mission at one step, for one flight and one RPA. */
export type PrefilledFormIdentity = Partial<RelatedEntity> & {
  missionId: MissionId;
  formId: number;
  documentationTitle: DocumentationTitle;
  /** Absent for steps that belong to the whole mission and not to a flight. */
  flightId?: FlightId;
  localId: string;
};

/** Whether the user acknowledged a prefilled form. */
export type PrefilledFormRecord = PrefilledFormIdentity & {
  acknowledged: boolean;
  /** Whether there was nothing to acknowledge when the form was opened. */
  dummyPrefilled?: boolean;
};

/** The user's answers and acknowledgements in one form that are not saved in the mission yet. */
export type WorkingAnswers = {
  /** Absent while nothing is changed since the last save. */
  values?: FormValues;
  /** The answers in the form when it was opened, before the user changed them. */
  typedOver?: FormValues;
  /** By control id. */
  acknowledgeResponses?: Record<number, true>;
};

/** The forms opened at one step. */
export type DocumentationResponse = {
  currentIx: number;
  requiresAcknowledgement: boolean;
  step: WorkflowStep;
  subStep: MissionSubStep | null;
  documentationTitle: DocumentationTitle;
  /**
   * One response for each form and RPA, as it was when the form was opened. A planning form is kept as it was last
   * saved, because a draft's upload sends these.
   */
  formResponses: FormResponse[];
  /** By `toWorkingKey`. */
  workingAnswers?: Record<string, WorkingAnswers>;
};

export type MissionResponse = {
  missionId: MissionId;
  status?: MissionStatus;
  documentationResponses: DocumentationResponse[];
};

export type ShowDocumentationPayload = {
  documentationTitle: DocumentationTitle | '';
  forms: FormDefinition[];
  formResponses: FormResponse[];
  onDocumentationCompletedAction: DocumentationCompletedAction | null;
  currentIx: number | null;
  prefill: boolean;
  viewingMode: boolean;
};

export type DocumentationState = Omit<ShowDocumentationPayload, 'forms'> & {
  updatedForm: FormResponse[];
  currentForms: FormDefinition[];
  prefilledFormRecord: PrefilledFormRecord[];
  missionResponses: MissionResponse[];
};

export const initialDocumentationState: DocumentationState = {
  updatedForm: [],
  currentIx: null,
  documentationTitle: '',
  currentForms: [],
  formResponses: [],
  onDocumentationCompletedAction: null,
  prefill: false,
  prefilledFormRecord: [],
  viewingMode: false,
  missionResponses: [],
};

export type ServerDocumentationState = {
  /** By server id, or by unsaved id while the mission is not on the server. */
  serverDocumentation: Record<string, ServerDocumentation>;
};

export const initialServerDocumentationState: ServerDocumentationState = { serverDocumentation: {} };
