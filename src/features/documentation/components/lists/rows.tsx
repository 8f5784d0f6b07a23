import { useDispatch, useSelector } from 'react-redux';
import { ItemButton } from '@/components/buttons/ItemButton';
import { appColors } from '@/core/palette';
import { showRequiredAttachment } from '@/features/attachments/actions';
import { getCurrentSortie } from '@/features/missions/selectors/currentResult';
import type { RootState } from '@/store/rootState';
import { showDocumentation } from '../../actions';
import { getPrefilledFormAcknowledgeStatus, toFlightId, toFormIdentity } from '../../rules/prefilledForms';
import { isCompleteWithOptionalItem, NO_PROGRESS } from '../../rules/progress';
import { findFormResponseOrInit } from '../../rules/responses';
import { getPrefilledFormRecord } from '../../selectors';
import type { RequiredDocumentationEntry, RequiredForm, Requirement, StepDocumentation } from '../../types';

type RowProps = Parameters<typeof ItemButton>[0] & { color: string };

/** A row whose icon takes the step's colour once it is completed. */
export const DocumentationRow = ({ color, ...row }: RowProps) => (
  <ItemButton {...row} backgroundColor={row.completed ? color : appColors.defaultRefreshIconColor} />
);

type FormRowProps = {
  form: RequiredForm;
  entry: RequiredDocumentationEntry;
  stepDocumentation: StepDocumentation;
  color: string;
  disabled: boolean;
  viewingMode: boolean;
};

export const FormRow = ({ form, entry, stepDocumentation, color, disabled, viewingMode }: FormRowProps) => {
  const dispatch = useDispatch();
  const records = useSelector(getPrefilledFormRecord);
  const flightId = useSelector((state: RootState) => toFlightId(getCurrentSortie(state)));
  const { step, documentationTitle, onDocumentationCompletedAction: action } = stepDocumentation;
  const { entity, prefill, requiringEntityType, requiringEntityId } = form;

  const occasion = action &&
    documentationTitle && { missionId: action.payload.missionId, documentationTitle, flightId };
  const isAcknowledged =
    occasion && getPrefilledFormAcknowledgeStatus(records, toFormIdentity(occasion, entity, entry)).acknowledged;

  const onShowForm = () => {
    const response = findFormResponseOrInit(
      form,
      step,
      entry.formResponses?.[entity.formId] ?? [],
      entry.previousFormResponses?.[entity.formId] ?? [],
      { relatedEntityType: entry.relatedEntityType, relatedEntityId: entry.relatedEntityId },
      { requiringEntityType, requiringEntityId, name: entry.name ?? null },
    );
    dispatch(showDocumentation(documentationTitle, [entity], [response], action, 0, prefill, viewingMode));
  };

  return (
    <DocumentationRow
      name={entity.formName}
      completed={Boolean(form.completed && (viewingMode || !prefill || isAcknowledged))}
      isOptional={!form.required}
      color={color}
      disabled={disabled}
      viewingMode={viewingMode}
      onPress={onShowForm}
    />
  );
};

type AttachmentRowProps = { requirement: Requirement; color: string; disabled: boolean; viewingMode: boolean };

export const AttachmentRow = ({ requirement, color, disabled, viewingMode }: AttachmentRowProps) => {
  const dispatch = useDispatch();
  return (
    <DocumentationRow
      name={requirement.entity.name}
      completed={isCompleteWithOptionalItem(requirement.progress ?? NO_PROGRESS)}
      isOptional={!requirement.entity.minimumInstances}
      initialIcon="camera"
      fulfilledIcon="camera"
      color={color}
      disabled={disabled}
      onPress={() => dispatch(showRequiredAttachment(requirement, viewingMode))}
    />
  );
};
