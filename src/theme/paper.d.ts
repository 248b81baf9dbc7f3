/** The themes of React Native Paper, from their own file: the package's main entry would bundle every component. */
declare module 'react-native-paper/lib/module/styles/themes' {
  export { MD3DarkTheme, MD3LightTheme } from 'react-native-paper';
}
