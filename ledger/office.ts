import { isEqual, mapValues, round } from 'es-toolkit';
import { findFlightAreaCentre } from '@/features/map/rules/centres';
import { getMissionById } from '@/features/missions/selectors/list';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import type { Field } from './explore';
import { control, state } from './phone';

type Change = {
  /** The change in the form that the control interface accepts. */
  edit: (variant: number) => object;
  read: (mission: DisplayableMission) => unknown;
};

const text = (key: 'crewNotes' | 'missionObjective'): Change => ({
  edit: (variant) => ({ set: { [key]: `The office's ${variant}` } }),
  read: (mission) => mission[key],
});

const pilot = { role: { id: 1, coreRole: 'PILOT_IN_COMMAND' }, person: { id: 7, firstName: 'Ann', lastName: 'Lee' } };
const observers = [
  { id: 8, firstName: 'Ben', lastName: 'Cole' },
  { id: 22, firstName: 'Sam', lastName: 'Ito' },
];

export const editCrew = (variant: number) => {
  const observer = { role: { id: 3, name: 'Observer', coreRole: null }, person: observers[variant % 2] };
  return { set: { missionCrewDetails: [pilot, observer] } };
};
export const editPlace = (variant: number) => ({ at: [149.1 + (variant % 100) / 1000, -35.3] });

const changes = {
  "the office's notes": text('crewNotes'),
  "the office's objective": text('missionObjective'),
  "the office's crew": {
    edit: editCrew,
    read: ({ missionCrewDetails }) => missionCrewDetails.map(({ person }) => person.id),
  },
  "the office's equipment": {
    edit: (variant) => ({ set: { equipment: [{ id: 81 + (variant % 2), name: 'Camera', status: 'SERVICEABLE' }] } }),
    read: ({ equipment }) => equipment.map(({ id }) => id),
  },
  "the office's place": {
    edit: editPlace,
    read: ({ location }) => findFlightAreaCentre(location)?.geometry.coordinates.map((degrees) => round(degrees, 3)),
  },
} satisfies Record<string, Change>;

/** A part of the plan that the office changes. The crew's work must not bring the old value back. */
const officeField = (
  { edit, read }: Change,
  getId: () => MissionId | undefined,
): Field<{ mission: DisplayableMission }> => {
  let entered: unknown;
  let isShown = false;
  return {
    set: async (variant) => {
      const id = getId();
      // Edit only now and then: the office always can, and would leave the crew few turns.
      if (typeof id !== 'number' || variant % 5 > 0) return false;
      await control('PATCH', `missions/${id}`, edit(variant));
      [entered, isShown] = [read((await control('GET', `missions/${id}`)).mission), false];
      return { entered };
    },
    held: () => {
      const mission = getMissionById(state(), getId());
      const shown = mission && read(mission);
      isShown ||= isEqual(shown, entered);
      return isShown ? shown : undefined;
    },
    sent: ({ mission }) => read(mission),
  };
};

/** `getId` returns the mission's id, once the server knows it. */
export const officeFields = (getId: () => MissionId | undefined) =>
  mapValues(changes, (change) => officeField(change, getId));
