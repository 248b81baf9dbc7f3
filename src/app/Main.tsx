import { KsThemeProvider } from '@/theme/theme';

export function Main() {
  return <KsThemeProvider />;
}
