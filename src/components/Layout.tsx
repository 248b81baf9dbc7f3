import { BottomTabBarHeightContext } from '@react-navigation/bottom-tabs';
import { type ReactNode, use } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { Header } from './Header';
import { Inset, useLeastInset, usePageInset } from './inset';
import { KsKeyboardAvoidingView } from './KsKeyboardAvoidingView';

type Props = {
  children?: ReactNode;
  /** The content area's style; it may replace the inset. */
  style?: StyleProp<ViewStyle>;
  withHeader?: boolean;
  title?: string;
  leftHeaderAction?: ReactNode;
  rightHeaderAction?: ReactNode;
  /** Stays in sight under the scrolling content: what the screen is for, and the way out. */
  footer?: ReactNode;
  /** For tables: uses all of a wide window. */
  wide?: boolean;
};

/** The frame of every screen. */
export function Layout({ children, style, withHeader = false, title, footer, wide = false, ...header }: Props) {
  const { backgroundColor, top, bottom } = usePaper();
  const pageInset = usePageInset();
  const leastInset = useLeastInset();
  const inset = wide ? leastInset : pageInset;
  const sides = { paddingHorizontal: inset };
  return (
    <KsKeyboardAvoidingView>
      <View style={[styles.fill, { backgroundColor, paddingTop: top, paddingBottom: bottom }]}>
        {withHeader && (
          <Header title={title} leftAction={header.leftHeaderAction} rightAction={header.rightHeaderAction} />
        )}
        <Inset value={inset}>
          <View style={[styles.fill, sides, { backgroundColor }, style]}>{children}</View>
          {footer && <View style={[styles.footer, sides]}>{footer}</View>}
        </Inset>
      </View>
    </KsKeyboardAvoidingView>
  );
}

export { Layout as SafeScreen };

/** The panel of a side drawer. */
export function KsDrawerLayout({ children }: { children?: ReactNode }) {
  const { backgroundColor, top, left } = usePaper();
  const look = { backgroundColor, paddingTop: top, paddingLeft: Math.max(space.normal, left) };
  return <View style={[styles.fill, styles.drawer, look]}>{children}</View>;
}

function usePaper() {
  const { background } = useColors();
  const { top, bottom, left } = useSafeAreaInsets();
  // The tabs keep from the lower edge themselves.
  const hasTabs = use(BottomTabBarHeightContext) !== undefined;
  return { backgroundColor: background, top, left, bottom: hasTabs ? 0 : bottom };
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  footer: { gap: space.normal, paddingVertical: space.normal },
  drawer: { paddingHorizontal: space.normal },
});
