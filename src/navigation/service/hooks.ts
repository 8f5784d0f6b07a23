import { useNavigation } from '@react-navigation/native';
import { useEffect, useEffectEvent } from 'react';
import { backButton } from '@/platform/backButton';
import { canGoBack, goBack, navigate } from './navigation';

const SERVICE = { navigate, goBack, smartGoBack: goBack, canGoBack };

/** The screen's own navigation object, with this service's functions for opening and leaving screens. */
export const useSmartNavigation = () => ({ ...useNavigation(), ...SERVICE });

/** @public */
export const useSmartGoBack = () => goBack;

/**
 * Calls the handler when the hardware's back button is pressed. If it returns true, no other handler is called. The
 * component that was shown last is asked first, even if one below it is rendered again with another handler.
 */
export const useBackButton = (handler: () => boolean) => {
  const onPress = useEffectEvent(handler);
  useEffect(() => backButton.watch(() => onPress()), []);
};

/** Makes the hardware's back button leave this screen, whatever a screen below it would do. */
export const useGoBackOnBackButton = () =>
  useBackButton(() => {
    goBack();
    return true;
  });
