import { useEffect, useEffectEvent, useRef } from 'react';

const RETRY_TIME = 5000;

type Asking = {
  /** The question, or nothing if there is none. It must stay the same object for as long as its answer is valid. */
  question: object | null | undefined;
  isAnswered: boolean;
  /** Whether a request of this kind is running, for this question or for another one. */
  isAsking: boolean;
  ask: () => void;
};

/** Asks at once when the question has changed, and again, less and less often, for as long as no answer comes. */
export const useQuestion = ({ question, isAnswered, isAsking, ask }: Asking) => {
  const last = useRef<{ question: Asking['question']; tries: number }>({ question: null, tries: 0 });
  const onAsk = useEffectEvent(ask);
  const isUnderWay = useEffectEvent(() => isAsking);
  useEffect(() => {
    if (isAnswered || last.current.question !== question) last.current = { question, tries: 0 };
    if (!question || isAnswered || (isAsking && last.current.tries > 0)) return;
    let timer: ReturnType<typeof setTimeout>;
    const wait = () => {
      timer = setTimeout(askNow, last.current.tries * RETRY_TIME);
    };
    const askNow = () => {
      if (last.current.tries === 0 || !isUnderWay()) {
        last.current.tries += 1;
        onAsk();
      }
      // Plan the next try now: `isAsking` may belong to another request, and need not change when this one ends.
      wait();
    };
    if (last.current.tries === 0) askNow();
    else wait();
    return () => clearTimeout(timer);
  }, [question, isAnswered, isAsking]);
};
