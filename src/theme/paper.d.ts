/** The toolkit's own themes, from the file that holds them: its front door would bring every component along. */
declare module 'react-native-paper/lib/module/styles/themes' {
  export { MD3DarkTheme, MD3LightTheme } from 'react-native-paper';
}
