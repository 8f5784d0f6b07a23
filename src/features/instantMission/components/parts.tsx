import type { ComponentProps, ReactNode } from 'react';
import { View } from 'react-native';
import { Button } from '@/components/buttons/Button';
import { useWindow } from '@/components/hooks/useWindow';
import { IconFA } from '@/components/icons/IconFA';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { getTextColorOnFill } from '@/core/textColour';
import { GAP, shared, THEME } from './styles';

export const OutlinedButton = ({ style, ...button }: ComponentProps<typeof Button>) => (
  <Button {...button} style={[shared.outlined, style]} titleStyle={shared.outlinedTitle} />
);

export const DialogIcon = ({ name }: { name: string }) => (
  <IconFA type="FontAwesome5" name={name} size={moderateScale(25)} color={getTextColorOnFill(THEME)} />
);

/** A grey box with an exclamation mark to the left of its text. */
export const Reminder = ({ children }: { children: ReactNode }) => {
  const { width, height } = useWindow();
  return (
    <View style={[shared.box, shared.row, { alignItems: 'baseline', paddingVertical: GAP }]}>
      <IconFA
        type="FontAwesome5"
        name="exclamation-circle"
        size={0.02 * Math.max(width, height)}
        color={appColors.gray3}
      />
      <View style={[shared.fill, { gap: GAP / 2 }]}>{children}</View>
    </View>
  );
};
