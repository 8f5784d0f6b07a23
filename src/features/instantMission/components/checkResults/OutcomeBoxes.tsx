import { OutcomeBox } from '@/features/airspace/components/outcomes/OutcomeBox';
import type { ShownType } from '../../rules/checkResults';
import type { OutcomeDisplay } from './useOutcomeDisplay';

export const OutcomeBoxes = ({ types, display }: { types: ShownType[]; display: OutcomeDisplay }) =>
  types.map(({ look, rules }) => (
    <OutcomeBox
      key={look.outcome}
      look={look}
      groups={rules}
      expansion={[
        Boolean(display.activatedOutcome[look.outcome]),
        (isExpanded) => display.setActivatedOutcome((others) => ({ ...others, [look.outcome]: isExpanded })),
      ]}
      onGroupPress={(rule) => display.setOpenRule({ box: look.outcome, rule, page: 'details' })}
    />
  ));
