/**
 * Types for importing React Native Paper's themes directly from the file that defines them. An import from the
 * package's main entry would add all of its components to the bundle.
 */
declare module 'react-native-paper/lib/module/styles/themes' {
  export { MD3DarkTheme, MD3LightTheme } from 'react-native-paper';
}
