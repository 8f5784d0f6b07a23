import { CameraView } from 'expo-camera';
import { useImperativeHandle, useRef } from 'react';
import { StyleSheet } from 'react-native';
import { plainPath } from '../files/paths';
import { type CameraProps, PHOTO_QUALITY } from './types';

export const Camera = ({ ref, onReady, onFailure }: CameraProps) => {
  const view = useRef<CameraView>(null);
  useImperativeHandle(ref, () => ({
    takePicture: async (quality = PHOTO_QUALITY) => {
      const picture = await view.current?.takePictureAsync({ quality, shutterSound: true });
      if (!picture) throw new Error('The camera gave no picture');
      return plainPath(picture.uri);
    },
  }));
  return (
    <CameraView
      ref={view}
      facing="back"
      flash="auto"
      mute
      // On iOS the photo is turned to how the device is held, even while the screen does not turn.
      responsiveOrientationWhenOrientationLocked
      onCameraReady={onReady}
      onMountError={({ message }) => onFailure(new Error(message), false)}
      style={StyleSheet.absoluteFill}
    />
  );
};
