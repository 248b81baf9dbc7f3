import Svg, { G, Path } from 'react-native-svg';
import { useKsTheme } from '@/theme/theme';
import { lightTheme } from '@/theme/themes';

const SHIELD = 'M28 80V28Q52 26 71 7Q90 26 114 28V80';
const BARS = 'M50 46H92M50 62H92M50 78H92';
const CHECK = 'M36 97L65 123L114 95';

/** The word "Kestrava", one letter per line. */
const WORDMARK = [
  'M1.7 150.7V171.3M11.7 158.7L2.2 166.2M5.7 163.4L12.5 171.3',
  'M20.1 165H32.7A6.3 6.3 0 1 0 30.9 169.4',
  'M50.1 160.8C48.7 159.2 47.1 158.7 45.5 158.7C42.7 158.7 40.9 160 40.9 161.9C40.9 166.5 50.7 163.6 50.7 168C50.7 170 48.7 171.3 45.7 171.3C43.5 171.3 41.7 170.6 40.1 169.1',
  'M62.2 152V167.5C62.2 170 63.4 171.3 65.6 171.3H67.2M58.2 158.7H67.2',
  'M74.6 171.3V158.7M74.6 164.5C74.6 160.8 77 158.7 81.1 158.7',
  'M101.2 165A6.3 6.3 0 1 1 101.2 164.9M101.2 158.7V171.3',
  'M108.6 158.7L114.4 171.3L120.2 158.7',
  'M140.3 165A6.3 6.3 0 1 1 140.3 164.9M140.3 158.7V171.3',
].join('');

export function Logo({ width = 142, height = 174 }: { width?: number; height?: number }) {
  const isLight = useKsTheme().state.theme === 'light';
  const main = isLight ? lightTheme.colors.primary : 'white';
  const accent = isLight ? lightTheme.colors.secondary : 'white';
  return (
    <Svg width={width} height={height} viewBox="0 0 142 174" role="img" aria-label="Kestrava">
      <G fill="none" strokeLinecap="round" strokeLinejoin="round">
        <Path d={SHIELD} stroke={main} strokeWidth={11} />
        <Path d={BARS} stroke={main} strokeWidth={8} />
        <Path d={CHECK} stroke={accent} strokeWidth={12} />
        <Path d={WORDMARK} stroke={main} strokeWidth={3.4} />
      </G>
    </Svg>
  );
}
