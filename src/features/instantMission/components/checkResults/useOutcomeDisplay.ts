import { useState } from 'react';
import type { OutcomeBoxLook, ReasonDetails, RuleGroup } from '@/features/airspace/rules/card/outcomes';

type OpenRule = {
  box: OutcomeBoxLook['outcome'];
  /** As it was when chosen; its texts are looked up in the latest result. */
  rule: Pick<RuleGroup, 'code' | 'reasons'>;
  page: 'details' | 'rule';
  /** The aerodrome or advisory that is open above the details. */
  behind?: ReasonDetails;
};

/** What is expanded and open. The owner holds it, so that it outlasts a new check and a turn of the device. */
export const useOutcomeDisplay = () => {
  const [activatedOutcome, setActivatedOutcome] = useState<{ [box in OpenRule['box']]?: boolean }>({});
  const [openRule, setOpenRule] = useState<OpenRule>();
  return { activatedOutcome, setActivatedOutcome, openRule, setOpenRule };
};

export type OutcomeDisplay = ReturnType<typeof useOutcomeDisplay>;
