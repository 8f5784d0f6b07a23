import type {
  ControlType,
  FormControl,
  FormSection,
  RequiredForm,
  ServerDocumentation,
} from '@/features/documentation/types';

/** A control of a form. Its label is "Q" and its id. */
export const buildControl = (id: number, type: ControlType, fields: Partial<FormControl> = {}): FormControl => ({
  id,
  type,
  label: `Q${id}`,
  description: '',
  required: false,
  ...fields,
});

export const buildSection = (controls: FormControl[], fields: Partial<FormSection> = {}): FormSection => ({
  id: 1,
  name: 'Site',
  description: '',
  repeatingGroup: false,
  controls,
  ...fields,
});

/** A required form as the server sends it, without a `localId`. Its name is "Form" and its id. */
export const buildRequiredForm = (
  formId: number,
  sections: FormSection[],
  fields: Partial<RequiredForm> = {},
): RequiredForm => ({
  entity: { formId, formVersionId: formId * 10, formName: `Form ${formId}`, localId: '', sections },
  required: true,
  prefill: false,
  requiringEntityType: 'Mission',
  requiringEntityId: 1,
  ...fields,
});

export const buildServerDocumentation = (fields: Partial<ServerDocumentation> = {}): ServerDocumentation => ({
  missionId: 42,
  missionRequiringEntities: [{ requiringEntityType: 'Mission', requiringEntityId: 1, name: 'Workflow' }],
  missionRequiredDocumentation: {},
  missionApprovalRequiredDocumentation: {},
  rpaModelRequiredDocumentation: {},
  missionDocumentation: {},
  ...fields,
});
