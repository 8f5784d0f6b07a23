import { useNavigation } from '@react-navigation/native';
import { useEffect } from 'react';
import { backButton } from '../../platform/backButton';
import { canGoBack, goBack, navigate } from './navigation';

const SERVICE = { navigate, goBack, smartGoBack: goBack, canGoBack };

/** The screen's own navigation object, with the ways to and back from screens going through the service. */
export const useSmartNavigation = () => ({ ...useNavigation(), ...SERVICE });

export const useSmartGoBack = () => goBack;

/** Asks the handler at each press of the hardware's back button; an answer of true ends the press. */
export const useBackButton = (handler: () => boolean) => {
  useEffect(() => backButton.watch(handler), [handler]);
};
