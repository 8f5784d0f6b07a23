import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { backButton } from '@/platform/backButton';
import { canGoBack, goBack, navigate } from './navigation';

const SERVICE = { navigate, goBack, smartGoBack: goBack, canGoBack };

/** The screen's own navigation object, with the ways to and back from screens going through the service. */
export const useSmartNavigation = () => ({ ...useNavigation(), ...SERVICE });

/** @public */
export const useSmartGoBack = () => goBack;

/**
 * Asks the handler at each press of the hardware's back button; an answer of true ends the press. What was shown last is
 * asked first, also when a screen beneath it is drawn again with another handler.
 */
export const useBackButton = (handler: () => boolean) => {
  const onPress = useEffectEvent(handler);
  useEffect(() => backButton.watch(() => onPress()), []);
};

/** The hardware's back button leaves the screen, whatever a screen beneath it would do. */
export const useGoBackOnBackButton = () =>
  useBackButton(() => {
    goBack();
    return true;
  });
