import { useEffect, useState } from 'react';
import { Image, StyleSheet, Text, View } from 'react-native';
import { commonFonts } from '@/components/styles/fonts';
import { moderateScale } from '@/core/sizes';
import { files } from '@/platform/files';

type Props = {
  /** A path or a "file://" address. */
  uri: string;
  resizeMode: 'cover' | 'contain';
};

/** A picture on the device, filling its parent. */
export const LocalPhoto = ({ uri, resizeMode }: Props) => {
  const [shown, setShown] = useState<{ of: string; url: string | null }>();
  useEffect(() => {
    let isWanted = true;
    files
      .displayUrl(uri)
      .catch(() => null)
      .then((url) => isWanted && setShown({ of: uri, url }));
    return () => {
      isWanted = false;
    };
  }, [uri]);

  if (shown?.of !== uri) return null;
  if (!shown.url)
    return (
      <View style={[StyleSheet.absoluteFill, styles.missing]}>
        <Text style={styles.text}>This photo cannot be shown. Its file is missing or damaged.</Text>
      </View>
    );
  return (
    <Image
      source={{ uri: shown.url }}
      resizeMode={resizeMode}
      accessible
      accessibilityRole="image"
      accessibilityLabel="Photo"
      onError={() => setShown({ of: uri, url: null })}
      style={StyleSheet.absoluteFill}
    />
  );
};

const styles = StyleSheet.create({
  missing: { justifyContent: 'center', padding: moderateScale(20), backgroundColor: 'white' },
  text: { ...commonFonts.textRegularDp16Default, textAlign: 'center' },
});
