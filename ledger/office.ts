import { getMissionById } from '@/features/missions/selectors/list';
import type { DisplayableMission, MissionId } from '@/features/missions/types';
import type { Field } from './explore';
import { control, state } from './phone';

type Key = 'crewNotes' | 'missionObjective';

/** A field of the plan that the office changes: the crew's work must not put the old value back. */
const officeField = (key: Key, getId: () => MissionId | undefined): Field<{ mission: DisplayableMission }> => {
  let entered = '';
  let isShown = false;
  return {
    set: async (variant) => {
      const id = getId();
      if (typeof id !== 'number') return false;
      [entered, isShown] = [`The office's ${variant}`, false];
      await control('PATCH', `missions/${id}`, { set: { [key]: entered } });
      return { entered };
    },
    held: () => {
      const shown = getMissionById(state(), getId())?.[key];
      isShown ||= shown === entered;
      return isShown ? shown : undefined;
    },
    sent: ({ mission }) => mission[key],
  };
};

/** `getId` names the mission, once the server knows it. */
export const officeFields = (getId: () => MissionId | undefined) => ({
  "the office's notes": officeField('crewNotes', getId),
  "the office's objective": officeField('missionObjective', getId),
});
