import { useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react';
import { keepInCache } from '../files/keepInCache';
import { type CameraProps, PHOTO_QUALITY } from './types';

const photograph = async (video: HTMLVideoElement | null, quality = PHOTO_QUALITY) => {
  if (!video?.videoWidth) throw new Error('The camera is not ready');
  const canvas = Object.assign(document.createElement('canvas'), {
    width: video.videoWidth,
    height: video.videoHeight,
  });
  canvas.getContext('2d')?.drawImage(video, 0, 0);
  const picture = await new Promise<Blob | null>((resolve) => canvas.toBlob(resolve, 'image/jpeg', quality));
  if (!picture) throw new Error('The camera gave no picture');
  return keepInCache(picture, 'photo.jpg');
};

const open = async () => navigator.mediaDevices.getUserMedia({ video: { facingMode: 'environment' } });

const close = (stream: MediaStream) => {
  for (const track of stream.getTracks()) track.stop();
};

export const Camera = ({ ref, onReady, onFailure }: CameraProps) => {
  const video = useRef<HTMLVideoElement>(null);
  useImperativeHandle(ref, () => ({ takePicture: (quality) => photograph(video.current, quality) }));

  const fail = useEffectEvent((error: Error) => video.current && onFailure(error, error.name === 'NotAllowedError'));
  useEffect(() => {
    const opened = open();
    opened.then((stream) => {
      if (video.current) video.current.srcObject = stream;
    }, fail);
    return () => {
      opened.then(close, () => {});
    };
  }, []);

  return (
    <video
      ref={video}
      autoPlay
      muted
      playsInline
      onLoadedData={onReady}
      style={{ position: 'absolute', width: '100%', height: '100%', objectFit: 'cover' }}
    />
  );
};
