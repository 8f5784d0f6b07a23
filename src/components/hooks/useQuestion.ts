import { useEffect, useEffectEvent, useRef } from 'react';

const RETRY_TIME = 5000;

type Asking = {
  /** The same record for as long as its answer holds; none where there is nothing to ask, or nobody. */
  question: object | null | undefined;
  isAnswered: boolean;
  /** A question of its kind is under way, this one or another. */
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
      // The flag may have told of another request, and need not change with the end of this one.
      wait();
    };
    if (last.current.tries === 0) askNow();
    else wait();
    return () => clearTimeout(timer);
  }, [question, isAnswered, isAsking]);
};
