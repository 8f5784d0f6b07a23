import { Dialog, type DialogProps } from './Dialog';

type Props = DialogProps & {
  /** Makes a long header scroll, so that it leaves room for the content. */
  scrollableHeader?: boolean;
};

/** The app's general dialog: a question or a message, with content of the caller where it is needed. */
export const ConnectedAdvancedModal = (props: Props) => <Dialog {...props} />;
