import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { NAVIGATION_OPTIONS } from '../../core/constants/layout';
import { screenLayout } from '../boundaries/ScreenErrorBoundary';
import { incidentReportScreens, loginScreens, mainScreens } from '../screens';
import { ROUTES } from '../service/routes';

const Root = createNativeStackNavigator();
const Login = createNativeStackNavigator();
const Main = createNativeStackNavigator();
const IncidentReport = createNativeStackNavigator();
const Permission = createNativeStackNavigator();

const LoginStack = () => (
  <Login.Navigator
    id="LoginStack"
    initialRouteName="loginMain"
    screenOptions={NAVIGATION_OPTIONS}
    screenLayout={screenLayout}
  >
    {ROUTES.loginStack.map((name) => (
      <Login.Screen key={name} name={name} component={loginScreens[name]} options={{ title: name }} />
    ))}
  </Login.Navigator>
);

const IncidentReportStack = () => (
  <IncidentReport.Navigator
    id="IncidentReportStack"
    initialRouteName="observations"
    screenOptions={NAVIGATION_OPTIONS}
    screenLayout={screenLayout}
  >
    {ROUTES.incidentReportProcess.map((name) => (
      <IncidentReport.Screen key={name} name={name} component={incidentReportScreens[name]} />
    ))}
  </IncidentReport.Navigator>
);

const screensOfMain = { ...mainScreens, incidentReportProcess: IncidentReportStack };

const MainStack = () => (
  <Main.Navigator id="MainStack" initialRouteName="home" screenOptions={NAVIGATION_OPTIONS} screenLayout={screenLayout}>
    {ROUTES.mainStack.map((name) => (
      <Main.Screen key={name} name={name} component={screensOfMain[name]} options={{ title: name }} />
    ))}
  </Main.Navigator>
);

const PermissionStack = () => (
  <Permission.Navigator id="PermissionStack" initialRouteName="permissions" screenOptions={NAVIGATION_OPTIONS}>
    <Permission.Screen name="permissions" component={loginScreens.permissions} options={{ title: 'permissions' }} />
  </Permission.Navigator>
);

export const AppNavigator = () => (
  <Root.Navigator id="RootStack" initialRouteName="loginStack" screenOptions={{ headerShown: false }}>
    <Root.Screen name="loginStack" component={LoginStack} />
    <Root.Screen name="mainStack" component={MainStack} />
    <Root.Screen name="permissionStack" component={PermissionStack} />
  </Root.Navigator>
);
