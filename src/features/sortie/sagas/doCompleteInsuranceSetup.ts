import { put, select } from 'typed-redux-saga';
import { stripUriPrefix } from '@/core/general';
import { generateUnsavedId } from '@/core/ids';
import { addAttachment } from '@/features/attachments/actions';
import { updateSortiePolicyId } from '@/features/missionDetails/actions/flights';
import { findTwin } from '@/features/missions/rules/flights/sortieTwins';
import { getMissionResultById } from '@/features/missions/selectors/results';
import type { completeInsuranceSetup } from '../actions';
import { getInsuranceSetup } from '../selectors/insurance';

export function* doCompleteInsuranceSetup({ payload }: ReturnType<typeof completeInsuranceSetup>) {
  const { missionId, policyId, unsavedId } = payload;
  yield* put(updateSortiePolicyId(missionId, policyId));

  const { photos } = yield* select(getInsuranceSetup);
  const sorties = (yield* select(getMissionResultById, missionId))?.sorties ?? [];
  const sortie = unsavedId ? findTwin(sorties, { unsavedId }) : sorties.at(-1);
  for (const { uri } of photos)
    yield* put(
      addAttachment({
        uri: stripUriPrefix(uri),
        name: 'Pre-Flight Insurance Photo',
        description: '',
        contentType: 'image/jpeg',
        purpose: 'insurance-pre-flight',
        entityType: 'Sortie',
        entityId: sortie?.id ?? null,
        entityUnsavedId: unsavedId ?? sortie?.unsavedId ?? null,
        requirementId: null,
        unsavedId: generateUnsavedId(),
        missionId,
      }),
    );
}
