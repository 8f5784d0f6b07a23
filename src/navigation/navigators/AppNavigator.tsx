import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { NAVIGATION_OPTIONS } from '@/core/constants/layout';
import { screenLayout } from '../boundaries/ScreenErrorBoundary';
import { loginScreens } from '../loginScreens';
import { ROUTES } from '../service/routes';
import { LoadedMainStack } from './LoadedMainStack';

const Root = createNativeStackNavigator();
const Login = createNativeStackNavigator();
const Permission = createNativeStackNavigator();

const LoginStack = () => (
  <Login.Navigator
    id="LoginStack"
    initialRouteName="loginMain"
    screenOptions={NAVIGATION_OPTIONS}
    screenLayout={screenLayout}
  >
    {ROUTES.loginStack.map((name) => (
      <Login.Screen key={name} name={name} getComponent={loginScreens[name]} options={{ title: name }} />
    ))}
  </Login.Navigator>
);

const PermissionStack = () => (
  <Permission.Navigator id="PermissionStack" initialRouteName="permissions" screenOptions={NAVIGATION_OPTIONS}>
    <Permission.Screen name="permissions" getComponent={loginScreens.permissions} options={{ title: 'permissions' }} />
  </Permission.Navigator>
);

export const AppNavigator = () => (
  <Root.Navigator id="RootStack" initialRouteName="loginStack" screenOptions={{ headerShown: false }}>
    <Root.Screen name="loginStack" component={LoginStack} />
    <Root.Screen name="mainStack" component={LoadedMainStack} />
    <Root.Screen name="permissionStack" component={PermissionStack} />
  </Root.Navigator>
);
