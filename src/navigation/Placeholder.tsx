import { useRoute } from '@react-navigation/native';
import { useState } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { useDispatch } from 'react-redux';
import { Container } from '@/components/frame/Container';
import { NavigationBar } from '@/components/frame/NavigationBar';
import { useWindow } from '@/components/hooks/useWindow';
import { commonFonts } from '@/components/styles/fonts';
import { MissionListHeader } from '@/features/home/components/header/MissionListHeader';
import { ConnectedSideMenuPanel } from '@/features/home/components/menu/ConnectedSideMenuPanel';
import { SideDrawer } from '@/features/home/components/SideDrawer';
import { refreshMissions } from '@/features/missions/actions/list';
import { MissionTypeSelection } from '@/features/planMission/components/form/MissionTypeSelection';
import { goBack } from './service/navigation';

const Notice = () => (
  <View style={styles.notice}>
    <Text style={commonFonts.textRegularDp16Default}>This screen is not there yet.</Text>
  </View>
);

/** Stands where a screen has not been built yet. */
export const Placeholder = () => {
  const { name } = useRoute();
  const window = useWindow();
  return (
    <Container>
      <NavigationBar window={window} header={name} onBack={goBack} />
      <Notice />
    </Container>
  );
};

/** The same for a home screen, with the menu and the way back to the mission list. */
export const HomePlaceholder = () => {
  const dispatch = useDispatch();
  const [isOpen, setIsOpen] = useState(false);
  const close = () => setIsOpen(false);
  return (
    <Container>
      <MissionListHeader onDrawerOpen={() => setIsOpen(true)} refreshMissions={() => dispatch(refreshMissions())} />
      <MissionTypeSelection />
      <Notice />
      <SideDrawer side="right" isOpen={isOpen} onClose={close}>
        <ConnectedSideMenuPanel onClosePress={close} />
      </SideDrawer>
    </Container>
  );
};

const styles = StyleSheet.create({ notice: { flex: 1, alignItems: 'center', justifyContent: 'center' } });
