import { Roboto_400Regular } from '@expo-google-fonts/roboto/400Regular';
import { Roboto_500Medium } from '@expo-google-fonts/roboto/500Medium';
import { Roboto_700Bold } from '@expo-google-fonts/roboto/700Bold';
import { loadAsync } from 'expo-font';
import type { Fonts } from './types';

export const fonts = {
  load: () => {
    // Each weight is a font family of its own here. Without this line the browser would make the bold one even bolder.
    document.documentElement.style.setProperty('font-synthesis', 'none');
    return loadAsync({
      'Roboto-Regular': Roboto_400Regular,
      'Roboto-Medium': Roboto_500Medium,
      'Roboto-Bold': Roboto_700Bold,
    });
  },
} satisfies Fonts;
