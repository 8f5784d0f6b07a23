import { call, put, select } from 'typed-redux-saga';
import { getCurrentMissionSubStep } from '@/features/missions/selectors/currentResult';
import { getCurrentRoute, navigate } from '@/navigation/service/navigation';
import { type showDocumentation, updateMissionResponses } from '../actions';

export function* doShowDocumentation({ payload }: ReturnType<typeof showDocumentation>) {
  const { documentationTitle, formResponses, currentIx, prefill, viewingMode } = payload;
  const target = payload.onDocumentationCompletedAction?.payload;
  if (target?.missionId && currentIx !== null && documentationTitle && !viewingMode)
    yield* put(
      updateMissionResponses(target.missionId, target.status, {
        currentIx,
        requiresAcknowledgement: prefill,
        step: target.step,
        subStep: yield* select(getCurrentMissionSubStep),
        documentationTitle,
        formResponses,
      }),
    );
  // The screen shows what the store holds: after a double tap a second one would stand beneath it with the same form.
  if (getCurrentRoute()?.name !== 'documentation') yield* call(() => navigate('documentation', { payload }));
}
