import { useEffect, useState } from 'react';
import { ActivityIndicator, Image, Text } from 'react-native';
import { commonFonts } from '../styles/fonts';

type Size = { width: number; height: number };

/** Loads the picture once, and shows the description if that fails. */
export const MarkdownPicture = ({ uri, description }: { uri: string; description?: string }) => {
  const [size, setSize] = useState<Size | 'failed'>();
  useEffect(() => {
    Image.getSize(
      uri,
      (width, height) => setSize(width > 0 && height > 0 ? { width, height } : 'failed'),
      () => setSize('failed'),
    );
  }, [uri]);

  if (!size) return <ActivityIndicator accessibilityLabel="Loading the picture" />;
  if (size === 'failed') return <Text style={commonFonts.textRegularDp16Gray1}>{description}</Text>;
  return (
    <Image
      source={{ uri }}
      accessible
      accessibilityLabel={description || 'Picture'}
      style={{ width: '100%', maxWidth: size.width, aspectRatio: size.width / size.height }}
    />
  );
};
