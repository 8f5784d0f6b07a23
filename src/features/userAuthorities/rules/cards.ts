import type { UserAuthority } from '../types';

export type AuthorityCard = UserAuthority['authorities'][number] & { name: string; isPrimary: boolean };

/** One card per authority, in the order of the list. */
export const reduceUserAuthorities = (userAuthorities?: UserAuthority[]): AuthorityCard[] =>
  (userAuthorities ?? []).flatMap(({ name, isPrimary, authorities }) =>
    authorities.map((authority) => ({
      ...authority,
      name: `${name ?? ''} ${authority.identifier ?? ''}`,
      isPrimary,
    })),
  );

export type Tab = 'Current' | 'Expired';
export type Segment = 'Primary' | 'Secondary';

export const selectCards = (cards: AuthorityCard[], tab: Tab, segment: Segment, now: number): AuthorityCard[] =>
  cards.filter(({ expiryDate, isPrimary }) => {
    const isExpired = Boolean(expiryDate) && Date.parse(expiryDate as string) <= now;
    return isExpired === (tab === 'Expired') && Boolean(isPrimary) === (segment === 'Primary');
  });
