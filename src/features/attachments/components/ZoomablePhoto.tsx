import { type ComponentProps, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ResumableZoom } from 'react-native-zoom-toolkit';
import { LocalPhoto } from './LocalPhoto';

/** Fills its parent; a pinch or a double tap makes it up to twice as large. */
export const ZoomablePhoto = (photo: ComponentProps<typeof LocalPhoto>) => {
  const [size, setSize] = useState({ width: 0, height: 0 });
  return (
    <View
      onLayout={({ nativeEvent: { layout } }) => setSize({ width: layout.width, height: layout.height })}
      style={styles.frame}
    >
      <ResumableZoom maxScale={2}>
        <View style={size}>
          <LocalPhoto {...photo} />
        </View>
      </ResumableZoom>
    </View>
  );
};

const styles = StyleSheet.create({ frame: { ...StyleSheet.absoluteFill, overflow: 'hidden' } });
