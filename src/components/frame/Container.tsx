import { StyleSheet, View } from 'react-native';
import { Background } from '@/assets/imgs/Background';
import type { Picture } from '@/assets/picture';
import { ContainerLayout, type ContainerLayoutProps } from './ContainerLayout';

type Props = ContainerLayoutProps & { imageSource?: Picture };

/** The frame of a screen: status bar, safe areas and, with `imageBackground`, a picture behind it all. */
export const Container = ({ imageSource: Behind = Background, ...layout }: Props) => (
  <View style={styles.screen}>
    {layout.imageBackground && (
      <View style={StyleSheet.absoluteFill}>
        <Behind />
      </View>
    )}
    <ContainerLayout {...layout} />
  </View>
);

const styles = StyleSheet.create({ screen: { flex: 1 } });
