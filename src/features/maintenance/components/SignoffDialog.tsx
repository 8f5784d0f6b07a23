import { ConnectedAdvancedModal } from '@/components/modals';
import type { DialogProps } from '@/components/modals/Dialog';
import { appColors } from '@/core/palette';
import { CraftPicture } from './CraftPicture';

export const SignoffDialog = (props: DialogProps) => (
  <ConnectedAdvancedModal
    isVisible
    themeColor={appColors.onGroundColor}
    customerIcon={<CraftPicture fill={appColors.onGroundColor} />}
    leftButtonText="Cancel"
    rightButtonText="Confirm"
    style={{ width: '95%', height: '85%' }}
    {...props}
  />
);
