import { StyleSheet, Text, View } from 'react-native';
import { appColors } from '@/core/palette';
import { Container } from '../../frame/Container';
import { Content } from '../../frame/Content';
import { Footer } from '../../frame/Footer';
import { NavigationBar } from '../../frame/NavigationBar';
import { useWindow } from '../../hooks/useWindow';
import { commonFonts } from '../../styles/fonts';
import type { Entry } from '../entry';

const styles = StyleSheet.create({
  content: { backgroundColor: appColors.gray6, padding: 12 },
  footer: { backgroundColor: appColors.gray4, padding: 12 },
});

const Page = ({ header }: { header: string }) => (
  <Container>
    <NavigationBar
      window={useWindow()}
      header={header}
      customComponentOnRight={<Text style={commonFonts.textRegularDp12Gray1}>right</Text>}
    />
    <View style={{ flex: 1 }}>
      <Content style={styles.content}>
        <Text>Content</Text>
      </Content>
      <Footer style={styles.footer}>
        <Text>Footer</Text>
      </Footer>
    </View>
  </Container>
);

export const entry: Entry = {
  name: 'Container',
  isScreen: true,
  states: {
    'with bar, content and footer': <Page header="Settings" />,
    'long title': <Page header="Airspace Authorisation Request" />,
    'over the background picture': (
      <Container imageBackground>
        <Text style={commonFonts.textBoldDp24White}>On the picture</Text>
      </Container>
    ),
  },
};
