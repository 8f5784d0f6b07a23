import { Dialog, type DialogProps, type Panes } from './Dialog';

/** A dialog whose two panes on a screen held sideways are the caller's own. */
export const ConnectedSplitRenderModal = ({
  leftScreen,
  rightScreen,
  rightScreenFooter,
  hideRightButton,
  isAlwaysSplit,
  ...props
}: DialogProps & Panes) => (
  <Dialog {...props} panes={{ leftScreen, rightScreen, rightScreenFooter, hideRightButton, isAlwaysSplit }} />
);
