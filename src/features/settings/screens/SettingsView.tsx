import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Button } from '@/components/buttons/Button';
import { Container } from '@/components/frame/Container';
import { Content } from '@/components/frame/Content';
import { Footer } from '@/components/frame/Footer';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { appColors } from '@/core/palette';
import { moderateScale } from '@/core/sizes';
import { stopSettingsIsDownloading } from '@/features/asyncState/actions';
import { getSettingsIsDownloading } from '@/features/asyncState/selectors';
import { useBackButton, useSmartNavigation } from '@/navigation/service/hooks';
import { fetchOrvaneRelease, fetchOrvaneStatus, updateOrvaneReleaseFileInfo, updateUploadingStatus } from '../actions';
import { SettingsContent } from '../components/SettingsContent';
import { UploadingStatus } from '../types';

export const SettingsView = () => {
  const dispatch = useDispatch();
  const { navigate, goBack } = useSmartNavigation();
  const isDownloading = useSelector(getSettingsIsDownloading);

  useEffect(() => {
    dispatch(fetchOrvaneStatus());
    dispatch(fetchOrvaneRelease());
    return () => {
      dispatch(updateOrvaneReleaseFileInfo('', ''));
      dispatch(stopSettingsIsDownloading());
    };
  }, [dispatch]);

  useBackButton(() => {
    dispatch(updateUploadingStatus(UploadingStatus.NOT_START));
    goBack();
    return true;
  });

  return (
    <Container imageBackground>
      <Content>
        <SettingsContent />
      </Content>
      <Footer style={styles.footer}>
        <Button
          title="OK"
          color={appColors.brandPrimaryDarker}
          style={styles.button}
          onPress={() => navigate('home')}
        />
      </Footer>
      {isDownloading && <LoadingScreen icon="download" text="Downloading..." />}
    </Container>
  );
};

const styles = StyleSheet.create({
  footer: { paddingHorizontal: moderateScale(16) },
  button: { width: '100%', maxWidth: 720 - 2 * moderateScale(16), alignSelf: 'center' },
});
