import { uniq } from 'es-toolkit';
import type { Sortie } from '@/features/missions/types';
import { Serviceability, type ServiceabilitySignoff } from '../types';

/** A listed RPA has a number, an unlisted one a text. */
export type RpaId = number | string;
export type FlownRpa = { id: RpaId; label: string };

/** The listed RPAs in the order of their first flight, then the unlisted ones. */
export const listFlownRpas = (
  sorties: readonly Pick<Sortie, 'craftId' | 'unlistedRpaId'>[],
  crafts: readonly { id: number; nickname?: string }[] = [],
  unlistedRpas: readonly { id: string; name: string }[] = [],
): FlownRpa[] => [
  ...uniq(sorties.flatMap(({ craftId }) => craftId ?? [])).map((id) => ({
    id,
    label: crafts.find((craft) => craft.id === id)?.nickname ?? 'Not found',
  })),
  ...uniq(sorties.flatMap(({ unlistedRpaId }) => unlistedRpaId ?? [])).map((id) => {
    const rpa = unlistedRpas.find((unlisted) => unlisted.id === id);
    return { id, label: rpa ? `${rpa.name} (Unlisted)` : 'Not found' };
  }),
];

export const signedRpa = ({ rpaId, unlistedRpaId }: ServiceabilitySignoff) => unlistedRpaId ?? rpaId;

export const isDefect = ({ serviceability }: ServiceabilitySignoff) => serviceability === Serviceability.UNSERVICEABLE;

export const findSignoff = (signoffs: readonly ServiceabilitySignoff[], id: RpaId) =>
  signoffs.find((signoff) => signedRpa(signoff) === id);

const toIds = (id: RpaId) =>
  typeof id === 'number' ? { rpaId: id, unlistedRpaId: null } : { rpaId: null, unlistedRpaId: id };

export const toggleIssue = (issues: readonly boolean[], toggled: number) =>
  issues.map((isOn, index) => (index === toggled ? !isOn : isOn));

export const declareServiceable = (id: RpaId): ServiceabilitySignoff => ({
  ...toIds(id),
  serviceability: Serviceability.SERVICEABLE,
  reason: null,
  unserviceablePresetIssuesIndex: [],
});

export const declareUnserviceable = (
  id: RpaId,
  issues: readonly boolean[],
  reason: string | null,
): ServiceabilitySignoff => ({
  ...toIds(id),
  serviceability: Serviceability.UNSERVICEABLE,
  reason,
  unserviceablePresetIssuesIndex: [...issues],
});
