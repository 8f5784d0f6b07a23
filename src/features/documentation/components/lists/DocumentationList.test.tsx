import { render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import { ApprovalStatus } from '@/features/planMission/types';
import { buildApproval, buildMission } from '@/testing/builders';
import { buildRequiredForm, buildServerDocumentation } from '@/testing/buildForms';
import { signedIn, startApp } from '@/testing/startApp';
import { getCurrentMissionDocumentationProgress } from '../../selectors';
import { DocumentationList, type DocumentationListProps } from './DocumentationList';

const photo = {
  entity: { id: 9, name: 'Photo', instructions: '', minimumInstances: 2 },
  requiringEntityType: 'Mission',
  requiringEntityId: 1,
};

const start = async (isCameraPresent = true) => {
  const approvals = [3, 4].map((id) => buildApproval({ id, status: ApprovalStatus.APPROVED }));
  const record = buildServerDocumentation({
    missionRequiredDocumentation: { 'pre-mission': { forms: [buildRequiredForm(1, [])], attachments: [photo] } },
    missionApprovalRequiredDocumentation: {
      3: { 'pre-mission': { forms: [buildRequiredForm(2, [], { required: false })], attachments: [] } },
      4: { 'pre-mission': { forms: [], attachments: [] } },
    },
  });
  const { store, select } = await startApp([], {
    MissionListReducer: { ...signedIn.MissionListReducer, missionList: [buildMission({ id: 42, approvals })] },
    MissionSelectionReducer: { currentMissionId: 42 },
    NativeCapabilitiesReducer: { isCameraPresent },
    ServerDocumentationReducer: { serverDocumentation: { 42: record } },
  });
  return { store, stepDocumentation: select(getCurrentMissionDocumentationProgress)?.preMissionDocumentation };
};

test.each([
  [true, 3],
  [false, 2],
])('an optional form counts as done; photos count only if there is a camera (%s)', async (hasCamera, total) => {
  expect((await start(hasCamera)).stepDocumentation?.calculatedProgress).toEqual({ progress: 1, total });
});

test.each<[Partial<DocumentationListProps>, string]>([
  [{}, 'Form 2, Form 1, Photo'],
  [{ hasAuthorisation: true, showAuthorisation: true }, 'Authorisation, Form 2, (Form 1), Photo'],
  [{ showApprovalConditions: true, shouldRenderApproval: true }, 'Approval, (Form 2), (Form 1), (Photo)'],
  [{ isConditionsValid: true, shouldRenderApproval: true }, 'Approval, (Form 2), Approval, Form 1, Photo'],
  [{ isConditionsValid: true, shouldRenderApproval: true, viewingMode: true }, 'Approval, Form 2, Form 1, Photo'],
])('with %j these rows are shown, disabled ones in brackets: %s', async (props, rows) => {
  const { store, stepDocumentation } = await start();
  render(
    <Provider store={store}>
      <DocumentationList stepDocumentation={stepDocumentation} iconBackgroundColor="green" {...props} />
    </Provider>,
  );
  const names = screen.getAllByRole('button').map((row) => {
    const name = /Form \d|Photo|Approval|Authorisation/.exec(row.textContent ?? '')?.[0];
    return row.getAttribute('aria-disabled') === 'true' ? `(${name})` : name;
  });
  expect(names.join(', ')).toBe(rows);
});
