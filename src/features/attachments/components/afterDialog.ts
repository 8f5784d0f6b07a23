import { deviceInfo } from '@/platform/deviceInfo';

const IOS_PICKER_DELAY = 500;

/** iOS shows no picker while a dialog is still closing. */
export const afterDialog = (openPicker: () => void) => {
  if (deviceInfo.os === 'ios') setTimeout(openPicker, IOS_PICKER_DELAY);
  else openPicker();
};
