import { Dialog, type DialogProps, type Panes } from './Dialog';

/** A dialog that shows two panes of the caller's own while the screen is held sideways. */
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
