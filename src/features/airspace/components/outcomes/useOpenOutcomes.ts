import { useState } from 'react';
import type { OutcomeBoxLook, ReasonDetails, RuleGroup } from '../../rules/card/outcomes';

type OpenRule = {
  box: OutcomeBoxLook['outcome'];
  /** The rule as it was when chosen; its texts come from the latest result. */
  rule: Pick<RuleGroup, 'code' | 'reasons'>;
  page: 'details' | 'rule';
  /** The aerodrome or advisory that is open above the details. */
  behind?: ReasonDetails;
};

/**
 * Which boxes and which rule are open. The parent holds this, so that they stay open after a new check or a rotation.
 */
export const useOpenOutcomes = () => {
  const [activatedOutcome, setActivatedOutcome] = useState<{ [box in OpenRule['box']]?: boolean }>({});
  const [openRule, setOpenRule] = useState<OpenRule>();
  return { activatedOutcome, setActivatedOutcome, openRule, setOpenRule };
};

export type OpenOutcomes = ReturnType<typeof useOpenOutcomes>;
