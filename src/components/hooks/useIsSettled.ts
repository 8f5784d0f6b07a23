import { useIsFocused } from '@react-navigation/native';
import { useHasLasted } from './useHasLasted';

/** Longer than the gap within a double tap, shorter than it takes to read a button and aim at it. */
const SETTLING_TIME = 600;

/** Whether `shown` has stood on the screen in front for so long that a tap can be meant for it. */
export const useIsSettled = (shown: string) => useHasLasted(useIsFocused() && shown, SETTLING_TIME);
