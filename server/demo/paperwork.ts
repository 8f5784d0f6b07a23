import type { Ref, RequiringEntity, Step, Steps } from '../types';
import { forms, photos } from './forms';

/** A form (9xx) or photo (95x) that a step needs. */
type Need = { id: number; required?: boolean; prefill?: boolean };
type Needs = { [step in Step]?: Need[] };

const stepsOf = (needs: Needs, entity: RequiringEntity): Steps => {
  const steps: Steps = {};
  for (const [step, list] of Object.entries(needs) as [Step, Need[]][])
    steps[step] = {
      forms: list.flatMap(({ id, required = false, prefill = false }) => {
        const form = forms.find(({ formId }) => formId === id);
        return form ? [{ required, prefill, ...entity, entity: form }] : [];
      }),
      attachments: list.flatMap(({ id }) => {
        const photo = photos[id];
        return photo ? [{ ...entity, entity: { id, ...photo } }] : [];
      }),
    };
  return steps;
};

const FULL: Needs = {
  'pre-submit': [{ id: 910 }, { id: 911 }],
  'pre-departure': [{ id: 902, required: true }],
  'pre-mission': [{ id: 901, required: true }, { id: 903 }, { id: 904, required: true }, { id: 951 }],
  'pre-flight': [{ id: 904, required: true, prefill: true }],
  flying: [{ id: 912 }],
  'post-flight': [{ id: 905, required: true }, { id: 952 }],
  'post-mission': [{ id: 906, required: true }, { id: 953 }],
};
const INSTANT: Needs = {
  'pre-mission': [{ id: 901, required: true }, { id: 951 }],
  'post-mission': [{ id: 906, required: true }],
};
const needsOfWorkflow: { [versionId: number]: Needs } = {
  202: FULL,
  302: FULL,
  208: INSTANT,
  308: INSTANT,
  408: INSTANT,
};

const rpaCheck = (id: number): Needs => ({
  'pre-mission': [{ id, required: true, prefill: true }],
  'pre-flight': [{ id, required: true }],
});
const needsOfRpaVersion: { [versionId: number]: Needs } = { 191: rpaCheck(907), 190: rpaCheck(908) };
/** The versions by RPA type; "0" is for every type without one of its own. */
const rpaVersions = { 0: 190, 1: 191 };

const authorityVersions: { [authorityId: number]: Ref } = {
  81: { id: 181, name: 'REOC.0081' },
  82: { id: 182, name: 'SITE-82' },
};

/** The documentation that the workflow itself asks for at each step. */
export const stepsOfWorkflow = (versionId: number): Steps =>
  stepsOf(needsOfWorkflow[versionId] ?? {}, { requiringEntityType: 'Mission', requiringEntityId: versionId });

export const rpaVersionsOf = (workflowVersionId: number): { [rpaTypeId: string]: number } =>
  needsOfWorkflow[workflowVersionId] === FULL ? rpaVersions : {};

export const stepsOfRpaVersion = (versionId: number): Steps =>
  stepsOf(needsOfRpaVersion[versionId] ?? {}, {
    requiringEntityType: 'RpaTypeWorkflowVersion',
    requiringEntityId: versionId,
  });

/** The version of the workflow by which an authority decides; undefined if it has none. */
export const authorityVersionOf = (authorityId: number): Ref | undefined => authorityVersions[authorityId];

/** The documentation that an authority needs before it decides. */
export const stepsOfAuthority = (authorityId: number, entity: RequiringEntity): Steps =>
  authorityVersions[authorityId] ? stepsOf({ 'pre-submit': [{ id: 909, required: true }] }, entity) : {};
