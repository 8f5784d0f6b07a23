import type { ViewStyle } from 'react-native';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { validateNumberInputProp } from '@/features/documentation/rules/numbers';

type ControlInput = {
  value?: unknown;
  originalValue?: unknown;
  original?: unknown;
  required?: boolean;
  requiresAttention?: boolean;
  controlType?: string;
  min?: number | string | null;
  max?: number | string | null;
};

const edgeColor = (control: ControlInput): string => {
  const shown = control.value ?? control.originalValue ?? control.original;
  const isMissing = shown === null || shown === undefined;
  if (isMissing) return control.required ? appColors.requiredTextColor : appColors.unfilledColor;
  if (control.required && shown === '') return appColors.requiredTextColor;
  if (control.controlType === 'number' && !validateNumberInputProp(control)) return appColors.requiredTextColor;
  return control.requiresAttention ? appColors.exclamationYellow : appColors.rtfColor;
};

/** The right edge of a documentation control, which shows whether it is filled in. */
export const indicatorColorStyle = (control: ControlInput): ViewStyle =>
  Object.keys(control).length === 0
    ? {}
    : {
        borderRightWidth: 10,
        borderTopRightRadius: moderateScale(10),
        borderBottomRightRadius: moderateScale(10),
        borderRightColor: edgeColor(control),
      };
