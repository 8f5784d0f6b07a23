import type { ShownType } from '../../rules/missionOutcomes';
import { OutcomeBox } from './OutcomeBox';
import type { OpenOutcomes } from './useOpenOutcomes';

export const OutcomeBoxes = ({ types, openOutcomes }: { types: ShownType[]; openOutcomes: OpenOutcomes }) =>
  types.map(({ look, rules }) => (
    <OutcomeBox
      key={look.outcome}
      look={look}
      groups={rules}
      expansion={[
        Boolean(openOutcomes.activatedOutcome[look.outcome]),
        (isExpanded) => openOutcomes.setActivatedOutcome((others) => ({ ...others, [look.outcome]: isExpanded })),
      ]}
      onGroupPress={(rule) => openOutcomes.setOpenRule({ box: look.outcome, rule, page: 'details' })}
    />
  ));
