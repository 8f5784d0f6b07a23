import type { FormResponse } from '@/features/documentation/types';
import type { WireFormResponse } from '../types';

export const cleanFormResponse = (response: FormResponse): WireFormResponse => ({
  formVersionId: response.formVersionId,
  requiringEntityType: response.requiringEntityType,
  requiringEntityId: response.requiringEntityId,
  relatedEntityId: response.relatedEntityId,
  relatedEntityType: response.relatedEntityType,
  completed: response.completed,
  values: response.values,
  formId: response.formId,
  localId: response.localId,
  sections: response.sections ?? [],
  needsSync: response.needsSync === true,
});
