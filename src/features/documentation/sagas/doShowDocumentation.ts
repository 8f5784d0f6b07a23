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
  // Open the screen only once: a double tap would put a second one with the same form underneath.
  if (getCurrentRoute()?.name !== 'documentation') yield* call(() => navigate('documentation', { payload }));
}
