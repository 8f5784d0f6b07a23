import { mapValues } from 'es-toolkit';
import type { FormResponse, FormResponsesByStep } from '@/features/documentation/types';
import type { WorkflowStep } from '@/features/missionWorkflow/types';

export const cleanResponses = <Clean>(responses: FormResponsesByStep, clean: (response: FormResponse) => Clean) =>
  mapValues(responses, (list) => list?.map((response) => clean(response))) as { [step in WorkflowStep]?: Clean[] };
