import { type RouteProp, useRoute } from '@react-navigation/native';
import { orderBy } from 'es-toolkit';
import { useEffect, useEffectEvent, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useDispatch, useSelector } from 'react-redux';
import { Avatar } from '@/components/avatars/Avatar';
import { SyncingAvatar } from '@/components/avatars/SyncingAvatar';
import { BackButton } from '@/components/buttons/BackButton';
import { TouchableOpacity } from '@/components/buttons/presses';
import { Container } from '@/components/frame/Container';
import { Carousel } from '@/components/panels/Carousel';
import { LoadingScreen } from '@/components/panels/LoadingScreen';
import { AVATAR_TYPE, AvatarRatio } from '@/core/constants/layout';
import { appColors } from '@/core/palette';
import { EMPTY_LIST } from '@/core/selecting';
import { getMissionDetailsLoadingBatterySets } from '@/features/asyncState/selectors';
import { getGlobalRenderKey } from '@/features/device/selectors';
import { ConnectedSideMenuPanel } from '@/features/home/components/menu/ConnectedSideMenuPanel';
import { SideDrawer } from '@/features/home/components/SideDrawer';
import { findOpened } from '@/features/missions/rules/flights/sortieTwins';
import { getCurrentMissionSorties } from '@/features/missions/selectors/currentResult';
import { getFlightResources } from '@/features/sortie/selectors/resources';
import { useGoBackOnBackButton } from '@/navigation/service/hooks';
import { goBack } from '@/navigation/service/navigation';
import type { MainStackParams } from '@/navigation/service/routes';
import { navToAmendFlightRecordsScreen } from '../actions';
import { FlightRecord } from '../components/FlightRecord';
import { CARD_SHARE } from '../components/RecordCard';
import { HEADER_HEIGHT, RecordsHeader } from '../components/RecordsHeader';
import { buildMissingFlight, NEW_FLIGHT } from '../rules/amendment';

const MISSING_FLIGHT = -1;
const LOGO_SIZE = HEADER_HEIGHT * AvatarRatio;

/** The flights of the open mission, the latest first. */
export const FlightRecordsView = () => {
  const { index } = useRoute<RouteProp<MainStackParams, 'flightRecords'>>().params;
  const dispatch = useDispatch();
  const sorties = useSelector(getCurrentMissionSorties) ?? EMPTY_LIST;
  const flights = orderBy(sorties, ['number'], ['desc']);
  // Keep the flight instead of its index, as another device may add flights while this screen is open.
  const [opened, setOpened] = useState(flights[index]);
  const shown = opened && findOpened(flights, opened);
  const { crew } = useSelector(getFlightResources);
  const globalRenderKey = useSelector(getGlobalRenderKey);
  const isLoading = useSelector(getMissionDetailsLoadingBatterySets);
  const [isDrawerOpen, setDrawerOpen] = useState(false);
  const closeDrawer = () => setDrawerOpen(false);

  useGoBackOnBackButton();

  const begin = useEffectEvent(() => {
    if (index === MISSING_FLIGHT)
      dispatch(navToAmendFlightRecordsScreen(buildMissingFlight(sorties, crew), NEW_FLIGHT));
  });
  useEffect(() => begin(), []);

  const back = <BackButton color={appColors.white} fades hitSlop={50} onPress={goBack} style={styles.control} />;
  const menu = (
    <TouchableOpacity
      accessibilityRole="button"
      accessibilityLabel="Menu"
      onPress={() => setDrawerOpen(true)}
      style={styles.control}
    >
      <SyncingAvatar size={LOGO_SIZE}>
        <Avatar type={AVATAR_TYPE.ORGANISATION} size={LOGO_SIZE} />
      </SyncingAvatar>
    </TouchableOpacity>
  );

  return (
    <Container
      statusBarColor={appColors.black}
      barStyle="light-content"
      safeAreaContentColor={appColors.black}
      safeAreaBottomColor={appColors.black}
    >
      <RecordsHeader title="Flight Records" left={back} right={menu} />
      <View style={styles.cards}>
        <Carousel
          key={globalRenderKey}
          index={shown ? flights.indexOf(shown) : 0}
          onIndexChange={(place) => setOpened(flights[place])}
          cardShare={CARD_SHARE}
          style={styles.row}
        >
          {flights.map((flight) => (
            <FlightRecord key={flight.unsavedId ?? flight.id} flight={flight} />
          ))}
        </Carousel>
        {isLoading && <LoadingScreen text="Loading..." icon="flag" statusColor={appColors.continueBlue} />}
      </View>
      <SideDrawer side="right" isOpen={isDrawerOpen} onClose={closeDrawer}>
        <ConnectedSideMenuPanel disablePanelSwitch onClosePress={closeDrawer} />
      </SideDrawer>
    </Container>
  );
};

const styles = StyleSheet.create({
  cards: { flex: 1 },
  row: { flexGrow: 1 },
  control: { width: HEADER_HEIGHT, height: HEADER_HEIGHT, alignItems: 'center', justifyContent: 'center' },
});
