import { useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { Pressable } from '@/components/buttons/presses';
import { Carousel } from '@/components/panels/Carousel';
import { appColors } from '@/core/palette';
import { elevationShadowStyle, moderateScale } from '@/core/sizes';
import { DeleteButton } from './DeleteButton';
import { LocalPhoto } from './LocalPhoto';

type Props<Photo> = {
  /** `uri` is a path or a "file://" address. */
  photos: readonly Photo[];
  onDelete: (photo: Photo) => void;
  onPreview?: (uri: string) => void;
  /** Hides the delete controls. */
  viewOnly?: boolean;
  /** The style of the row. The row fills its parent. */
  style?: StyleProp<ViewStyle>;
};

/** Photos to swipe through, the newest first. */
export const GalleryRoll = <Photo extends { uri: string }>(props: Props<Photo>) => {
  const { photos, onDelete, onPreview, viewOnly, style } = props;
  // After a new photo, the row starts at its beginning again.
  const newest = photos.at(-1)?.uri;
  const [place, setPlace] = useState({ newest, index: 0 });
  return (
    <View style={[styles.row, style]}>
      <Carousel
        index={place.newest === newest ? place.index : 0}
        onIndexChange={(index) => setPlace({ newest, index })}
        cardShare={0.7}
        style={styles.carousel}
      >
        {[...photos].reverse().map((photo, i) => (
          <View key={photo.uri} style={styles.card}>
            <Pressable
              accessibilityRole="button"
              accessibilityLabel={`Photo ${i + 1} of ${photos.length}`}
              disabled={!onPreview}
              onPress={() => onPreview?.(photo.uri)}
              style={styles.photo}
            >
              <LocalPhoto uri={photo.uri} resizeMode="cover" />
            </Pressable>
            {!viewOnly && <DeleteButton onPress={() => onDelete(photo)} style={styles.delete} />}
          </View>
        ))}
      </Carousel>
    </View>
  );
};

const styles = StyleSheet.create({
  row: { flex: 1, width: '100%' },
  carousel: { flexGrow: 1 },
  card: {
    ...elevationShadowStyle(3),
    flex: 1,
    margin: moderateScale(8),
    borderRadius: moderateScale(10),
    backgroundColor: appColors.white,
  },
  photo: { flex: 1, overflow: 'hidden', borderRadius: moderateScale(10) },
  delete: { position: 'absolute', top: 0, right: 0 },
});
