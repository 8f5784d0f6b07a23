import { useEffect, useState } from 'react';

const FADE_OUT_TIME = 150;

const fadeIn = { animationName: { from: { opacity: 0 } }, animationDuration: 100 } as const;
const fadeOut = {
  animationName: { to: { opacity: 0 } },
  animationDuration: FADE_OUT_TIME,
  animationFillMode: 'forwards',
} as const;

/** Fades the header out before the full map opens, and in again when it closes. */
export const useFullMap = () => {
  const [stage, setStage] = useState<'closed' | 'opening' | 'open'>('closed');

  useEffect(() => {
    if (stage !== 'opening') return;
    const timer = setTimeout(() => setStage('open'), FADE_OUT_TIME);
    return () => clearTimeout(timer);
  }, [stage]);

  return {
    isOpen: stage === 'open',
    headerFade: stage === 'opening' ? fadeOut : fadeIn,
    open: () => setStage('opening'),
    close: () => setStage('closed'),
  };
};
