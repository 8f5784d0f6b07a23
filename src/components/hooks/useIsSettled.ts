import { useIsFocused } from '@react-navigation/native';
import { useHasLasted } from './useHasLasted';

/** Milliseconds: longer than the pause within a double tap, shorter than it takes to read a button and press it. */
const SETTLING_TIME = 600;

/** Whether `shown` has been on the visible screen for so long that a tap can be meant for it. */
export const useIsSettled = (shown: string) => useHasLasted(useIsFocused() && shown, SETTLING_TIME);
