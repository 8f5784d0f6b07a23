import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { revokeLater } from '../files/revokeLater';
import type { RemoteImageProps } from './types';

const FITS = { cover: 'cover', contain: 'contain', stretch: 'fill' } as const;

/** Fetches the picture first, because a browser's image element cannot send headers. */
export const RemoteImage = ({ uri, headers, resizeMode, style, label, ...events }: RemoteImageProps) => {
  const [picture, setPicture] = useState<string>();

  const load = () => {
    events.onLoad?.();
    events.onLoadEnd?.();
  };
  const fail = () => {
    events.onError?.();
    events.onLoadEnd?.();
  };
  const onStart = useEffectEvent(() => events.onLoadStart?.());
  const onRefusal = useEffectEvent(fail);

  const sent = JSON.stringify(headers);
  useEffect(() => {
    const left = new AbortController();
    let made: string | undefined;
    const request = async () => {
      const response = await fetch(uri, { headers: JSON.parse(sent), signal: left.signal });
      if (!response.ok) throw new Error(`Status ${response.status}`);
      return response.blob();
    };
    onStart();
    request().then(
      (blob) => {
        if (left.signal.aborted) return;
        made = URL.createObjectURL(blob);
        setPicture(made);
      },
      () => {
        if (!left.signal.aborted) onRefusal();
      },
    );
    return () => {
      left.abort();
      if (made) revokeLater(made);
    };
  }, [uri, sent]);

  return (
    <View style={[styles.frame, style]}>
      {picture && (
        <img
          src={picture}
          alt={label}
          onLoad={load}
          onError={fail}
          style={{ width: '100%', height: '100%', objectFit: FITS[resizeMode] }}
        />
      )}
    </View>
  );
};

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } });
