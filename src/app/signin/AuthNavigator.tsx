import { NavigationContainer } from '@react-navigation/native';
import { createNativeStackNavigator } from '@react-navigation/native-stack';
import { useNavigationTheme } from '../navigation/ApplicationNavigator';
import { Login } from './Login';

const Stack = createNativeStackNavigator();

export function AuthNavigator() {
  return (
    <NavigationContainer theme={useNavigationTheme()} documentTitle={{ enabled: false }}>
      <Stack.Navigator screenOptions={{ headerShown: false }}>
        <Stack.Screen name="Login" component={Login} />
      </Stack.Navigator>
    </NavigationContainer>
  );
}
