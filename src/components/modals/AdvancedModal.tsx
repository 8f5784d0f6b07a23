import { Dialog, type DialogProps } from './Dialog';

type Props = DialogProps & {
  /** Keeps a long header from taking the place of the content. */
  scrollableHeader?: boolean;
};

/** The app's general dialog: a question or a message, with content of the caller where it is needed. */
export const ConnectedAdvancedModal = (props: Props) => <Dialog {...props} />;
