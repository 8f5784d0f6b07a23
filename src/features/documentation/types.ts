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
  /** The compared value, or the lower and the upper bound. */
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
  /** Step, requiring entity and form in one key; the server's own copy has none. */
  localId: string;
  sections: FormSection[];
};

/** Answers by control id; entry i belongs to the i-th repetition of the section, '' is unanswered. */
export type FormValues = Record<string, string[]>;

/** For documentation required per RPA the RPA, else nulls. */
export type RelatedEntity = { relatedEntityType: string | null; relatedEntityId: number | null };

export type RequiringEntity = { requiringEntityType: string; requiringEntityId: number };

export type NamedRequiringEntity = RequiringEntity & { name: string };

export type FormResponse = RelatedEntity &
  RequiringEntity & {
    /** The requiring entity's, or the RPA's nickname. */
    name: string | null;
    formId: number;
    formVersionId: number;
    formName: string;
    localId: string;
    step: WorkflowStep;
    /** As they were when the form was answered. */
    sections: FormSection[];
    values: FormValues;
    submittedTime: string | null;
    completed: boolean;
    needsSync?: boolean;
    /** The server had it when the documentation was asked for that the device holds now: that tells what counts. */
    isSuperseded?: true;
    /** What stood in the form as this one was typed, and as those were that it has followed here before they were sent. */
    seenValues?: FormValues[];
    /** What others have answered without its being seen here. The crew has yet to choose between the two. */
    overtakenBy?: FormValues;
    /** Another workflow of the plan asks for it: it is neither sent nor waits to be, until that is chosen again. */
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

/** What a draft's forms depend on. */
export type DocumentationQuestion = {
  missionId: MissionId;
  missionWorkflowVersionId: number | null;
  craftIds: number[];
  approvalIds: number[];
  authorityIds: number[];
};

export type ServerDocumentation = {
  /** Absent while the mission was never on the server. */
  missionId?: number;
  missionRequiringEntities: NamedRequiringEntity[];
  missionRequiredDocumentation: StepRequirementsByStep;
  /** By approval id. */
  missionApprovalRequiredDocumentation: Record<number, StepRequirementsByStep>;
  /** By RPA type id; 0 stands for every type without its own. */
  rpaModelRequiredDocumentation: Record<number, StepRequirementsByStep>;
  missionDocumentation: { formResponses?: FormResponsesByStep };
  /** The draft for which it was fetched. */
  question?: DocumentationQuestion;
  /** The mission's `modificationTime` when it was asked for. */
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

/** What is dispatched, with the answers added, when the user is done with a form. */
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

/** The device's own, or else the server's. */
export type FlightId = string | number;

/** One form of a mission at one step, for one flight and one RPA. */
export type PrefilledFormIdentity = Partial<RelatedEntity> & {
  missionId: MissionId;
  formId: number;
  documentationTitle: DocumentationTitle;
  /** Absent for the steps of the whole mission. */
  flightId?: FlightId;
  localId: string;
};

/** Whether the user acknowledged a prefilled form. */
export type PrefilledFormRecord = PrefilledFormIdentity & {
  acknowledged: boolean;
  /** The form opened with nothing to acknowledge. */
  dummyPrefilled?: boolean;
};

/** What the user has done in one form and the mission does not hold. */
export type WorkingAnswers = {
  /** Absent while nothing is changed since the last save. */
  values?: FormValues;
  /** What they change: the form as it was opened. */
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
  /** One for each form and RPA, as it was opened; a planning form as it was saved. A draft's upload sends these. */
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
