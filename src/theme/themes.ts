import { MD3DarkTheme, MD3LightTheme } from 'react-native-paper/lib/module/styles/themes';

export const lightTheme = {
  ...MD3LightTheme,
  roundness: 7,
  colors: {
    ...MD3LightTheme.colors,
    background: '#FFFFFF',
    primary: '#6559F7',
    primaryContainer: '#6559F726',
    secondary: '#16F7BC',
    secondaryDark: '#13ca99',
    tertiary: '#332C49',
    green: '#67cd93',
    greenDark: '#059669',
    orange: '#f97316',
    red: '#f43f5e',
    redDark: '#be123c',
    yellow: '#ecc900',
    blue: '#0421f5',
    lightGray: '#E5E6E8',
    neutral200: '#F3F4F6',
  },
};

export type KsTheme = typeof lightTheme;

export const darkTheme: KsTheme = {
  ...MD3DarkTheme,
  roundness: 7,
  colors: {
    ...MD3DarkTheme.colors,
    background: '#2E2E2E',
    primary: '#16F7BC',
    primaryContainer: '#16F7BC26',
    secondary: '#6559F7',
    secondaryDark: '#6559F7',
    tertiary: '#FF8E56',
    green: '#67cd93',
    greenDark: '#059669',
    orange: '#c2410c',
    red: '#f43f5e',
    redDark: '#be123c',
    yellow: '#d8bc19',
    blue: '#5b6cf1',
    lightGray: '#4A4A4A',
    neutral200: '#282828',
  },
};

type Colors = KsTheme['colors'];

/** A colour's name in the theme. Components take names, never values, so that both themes hold. */
export type ColorKey = { [Key in keyof Colors]: Colors[Key] extends string ? Key : never }[keyof Colors];
