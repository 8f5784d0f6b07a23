import { isEqual, omit } from 'es-toolkit';
import { sameInstant } from '@/features/missions/rules/instants';
import type { IncidentReport } from '../types';

type Body = IncidentReport['body'];

const otherFields = (body: Body) => omit(body, ['photos', 'incidentTime']);

/**
 * Whether two reports are the same apart from their photos. Once the server has a report, only photos can be added to
 * it.
 */
export const isSameIncident = (a: Body, b: Body) =>
  isEqual(otherFields(a), otherFields(b)) && sameInstant(a.incidentTime, b.incidentTime);
