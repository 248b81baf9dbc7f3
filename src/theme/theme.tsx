import { createContext, type PropsWithChildren, useContext, useEffect, useState } from 'react';
import { Appearance } from 'react-native';
import { PaperProvider, useTheme } from 'react-native-paper';
import { store } from '@/platform/store';
import { darkTheme, type KsTheme, lightTheme } from './themes';

export type ThemeName = 'light' | 'dark';
type ThemeContext = { state: { theme: ThemeName }; dispatch: (change: { type: ThemeName }) => void };

const KsThemeContext = createContext<ThemeContext | undefined>(undefined);

export function KsThemeProvider({ children }: PropsWithChildren) {
  const [theme, setTheme] = useState<ThemeName>(() => (store.get('theme') === 'dark' ? 'dark' : 'light'));
  const dispatch = ({ type }: { type: ThemeName }) => {
    store.set('theme', type);
    setTheme(type);
  };
  // What the phone itself draws, such as questions and menus for text, goes with the app. A browser can't be told.
  useEffect(() => Appearance.setColorScheme?.(theme), [theme]);
  return (
    <KsThemeContext value={{ state: { theme }, dispatch }}>
      <PaperProvider theme={theme === 'dark' ? darkTheme : lightTheme}>{children}</PaperProvider>
    </KsThemeContext>
  );
}

export function useKsTheme(): ThemeContext {
  const context = useContext(KsThemeContext);
  if (!context) throw new Error('useKsTheme must be used within a KsThemeProvider');
  return context;
}

/** The colours in force. */
export const useColors = () => useTheme<KsTheme>().colors;

/** The same colours in the tones that words and signs are drawn in. */
export const useInks = () => useTheme<KsTheme>().inks;

/** The same colours in the tones that buttons are filled with. */
export const useFills = () => useTheme<KsTheme>().fills;
