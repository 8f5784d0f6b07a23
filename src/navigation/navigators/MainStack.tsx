import { createNativeStackNavigator } from '@react-navigation/native-stack';
import type { ComponentType } from 'react';
import { NAVIGATION_OPTIONS } from '@/core/constants/layout';
import { screenLayout } from '../boundaries/ScreenErrorBoundary';
import { incidentReportScreens, mainScreens } from '../screens';
import { ROUTES } from '../service/routes';

const Main = createNativeStackNavigator();
const IncidentReport = createNativeStackNavigator();

const IncidentReportStack = () => (
  <IncidentReport.Navigator
    id="IncidentReportStack"
    initialRouteName="observations"
    screenOptions={NAVIGATION_OPTIONS}
    screenLayout={screenLayout}
  >
    {ROUTES.incidentReportProcess.map((name) => (
      <IncidentReport.Screen key={name} name={name} getComponent={incidentReportScreens[name]} />
    ))}
  </IncidentReport.Navigator>
);

const screensOfMain = { ...mainScreens, incidentReportProcess: () => IncidentReportStack };

export const MainStack = () => (
  <Main.Navigator id="MainStack" initialRouteName="home" screenOptions={NAVIGATION_OPTIONS} screenLayout={screenLayout}>
    {ROUTES.mainStack.map((name) => (
      <Main.Screen key={name} name={name} getComponent={screensOfMain[name]} options={{ title: name }} />
    ))}
  </Main.Navigator>
);

/**
 * The gallery is part of this script. With a script of its own, all that it shares with the screens would be loaded at
 * the start. The condition is written out for the bundler, which then leaves the gallery out of the builds that people
 * install.
 */
export const getGallery = (): ComponentType =>
  process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT !== 'prod' &&
  process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT !== 'slp' &&
  process.env.EXPO_PUBLIC_BUILD_ENVIRONMENT !== 'sld'
    ? require('@/components/gallery/Gallery').default
    : () => null;
