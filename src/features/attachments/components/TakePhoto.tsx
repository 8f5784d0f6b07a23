import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { generateUnsavedId } from '@/core/ids';
import { removeQuietly } from '../service/attachmentFiles';
import type { InitialisedAttachment } from '../types';
import { CaptureImage } from './CaptureImage';
import { styles } from './styles';

export type TakenPhoto = Pick<InitialisedAttachment, 'uri' | 'name' | 'contentType' | 'unsavedId'>;

type Props = { color: string; namePrefix: string; onUse: (photo: TakenPhoto) => void; onCancel: () => void };

/** The camera. Once a photo has been taken, a button below it keeps the photo. */
export const TakePhoto = ({ color, namePrefix, onUse, onCancel }: Props) => {
  const [held, setHeld] = useState<TakenPhoto>();
  const hold = (uri: string | null, name: string | null) => {
    if (held) removeQuietly(held.uri);
    setHeld(uri && name ? { uri, name, contentType: 'image/jpeg', unsavedId: generateUnsavedId() } : undefined);
  };
  const cancel = () => {
    hold(null, null);
    onCancel();
  };
  const keep = (photo: TakenPhoto) => {
    setHeld(undefined);
    onUse(photo);
  };
  return (
    <>
      <CaptureImage color={color} namePrefix={namePrefix} onPhoto={hold} onCancel={cancel} />
      {held && <Button title="Use Photo" color={color} onPress={() => keep(held)} style={styles.footer} />}
    </>
  );
};
