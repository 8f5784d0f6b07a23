import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { loginScreens, mainScreens } from '../screens';
import { ROUTES } from '../service/routes';

const Root = createNativeStackNavigator();
const Login = createNativeStackNavigator();
const Main = createNativeStackNavigator();
const Permission = createNativeStackNavigator();

const options = { headerShown: false, gestureEnabled: false };

const LoginStack = () => (
  <Login.Navigator id="LoginStack" initialRouteName="loginMain" screenOptions={options}>
    {ROUTES.loginStack.map((name) => (
      <Login.Screen key={name} name={name} component={loginScreens[name]} />
    ))}
  </Login.Navigator>
);

const MainStack = () => (
  <Main.Navigator id="MainStack" initialRouteName="home" screenOptions={options}>
    {ROUTES.mainStack.map((name) => (
      <Main.Screen key={name} name={name} component={mainScreens[name]} />
    ))}
  </Main.Navigator>
);

const PermissionStack = () => (
  <Permission.Navigator id="PermissionStack" screenOptions={options}>
    <Permission.Screen name="permissions" component={loginScreens.permissions} />
  </Permission.Navigator>
);

export const AppNavigator = () => (
  <Root.Navigator id="RootStack" initialRouteName="loginStack" screenOptions={options}>
    <Root.Screen name="loginStack" component={LoginStack} />
    <Root.Screen name="mainStack" component={MainStack} />
    <Root.Screen name="permissionStack" component={PermissionStack} />
  </Root.Navigator>
);
