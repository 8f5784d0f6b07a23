import { isEqual } from 'es-toolkit';
import { compareLowerCased } from '@/core/sorting';
import { CoreRole } from '@/features/organisations/types';
import type { MissionCrewEntry, MissionRole, Person } from '../types';
import { isSelected } from './draftEdits';

export const isPilotRole = (role?: Pick<MissionRole, 'coreRole'>) =>
  role?.coreRole === CoreRole.PILOT || role?.coreRole === CoreRole.PILOT_IN_COMMAND;

const getPersonSortName = ({ firstName, lastName }: Person) => [lastName, firstName].filter(Boolean).join(' ');

export const comparePersonByLastName = (a: Person, b: Person) =>
  compareLowerCased(getPersonSortName(a), getPersonSortName(b));

export const EMPTY_CREW_ROW: MissionCrewEntry = { personId: null, missionRoleId: null };

export const isCompleteCrewRow = ({ personId, missionRoleId }: MissionCrewEntry) =>
  isSelected(personId) && isSelected(missionRoleId);

/** Applies the changes from `before` to `changed` to the crew as it is `now`. */
export const joinCrew = (now: MissionCrewEntry[], before: MissionCrewEntry[], changed: MissionCrewEntry[]) => {
  const isChanged = ({ personId }: MissionCrewEntry) => {
    const [old, present] = [before, changed].map((crew) => crew.filter((entry) => entry.personId === personId));
    return !isEqual(old, present);
  };
  return [...now.filter((entry) => !isChanged(entry)), ...changed.filter(isChanged)];
};

/**
 * The people who can be chosen for a card: those who are on no other card, and always the card's own person. That
 * person may be on a second card with another role.
 */
export const getCrewPickerPersons = <P extends Person>(persons: P[], rows: MissionCrewEntry[], index: number): P[] =>
  persons.filter(({ id }) => id === rows[index]?.personId || !rows.some(({ personId }) => personId === id));
