import { isEqual, omit } from 'es-toolkit';
import { sameInstant } from '@/features/missions/rules/instants';
import type { IncidentReport } from '../types';

type Body = IncidentReport['body'];

const otherFields = (body: Body) => omit(body, ['photos', 'incidentTime']);

/** Photos can be added to a report that the server has; nothing else of it can be changed. */
export const isSameIncident = (a: Body, b: Body) =>
  isEqual(otherFields(a), otherFields(b)) && sameInstant(a.incidentTime, b.incidentTime);
