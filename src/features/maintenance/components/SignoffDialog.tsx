import { ConnectedAdvancedModal } from '@/components/modals';
import type { DialogProps } from '@/components/modals/Dialog';
import { appColors } from '@/core/palette';
import { CraftPicture } from './CraftPicture';

export const SignoffDialog = ({ themeColor = appColors.onGroundColor, ...props }: DialogProps) => (
  <ConnectedAdvancedModal
    isVisible
    themeColor={themeColor}
    customerIcon={<CraftPicture fill={themeColor} />}
    leftButtonText="Cancel"
    rightButtonText="Confirm"
    style={{ width: '95%', height: '85%' }}
    {...props}
  />
);
