import { createContext, type ReactNode, type RefObject, useContext, useRef, useState } from 'react';
import { type LayoutRectangle, type ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { ActionIcon } from '@/components/ActionIcon';
import { KsScrollView } from '@/components/KsScrollView';
import { space } from '@/theme/space';

interface Layout {
  scrollToElement(name: string): void;
  scrollToEnd(): void;
  scrollToTop(): void;
  /** Where each card stands within the list of cards, and under "" where that list stands. */
  productElements: Map<string, LayoutRectangle>;
}

function layoutOf(scroll: RefObject<ScrollView | null>): Layout {
  const productElements = new Map<string, LayoutRectangle>();
  return {
    productElements,
    scrollToEnd: () => scroll.current?.scrollToEnd({ animated: true }),
    scrollToTop: () => scroll.current?.scrollTo({ y: 0, animated: true }),
    scrollToElement: (name) => {
      const place = productElements.get(name);
      if (!place) return console.error(`Coordinates for element ${name} not found!`);
      scroll.current?.scrollTo({ y: place.y + (productElements.get('')?.y ?? 0), animated: true });
    },
  };
}

const nowhere = layoutOf({ current: null });
const LayoutContext = createContext<Layout>({ ...nowhere, scrollToElement: () => {} });
export const useNewProductLayout = () => useContext(LayoutContext);

type Props = {
  contentContainerStyle?: StyleProp<ViewStyle>;
  children?: ReactNode;
  /** What stands in the bar under the cards. */
  fixedChildren?: (layout: Pick<Layout, 'scrollToEnd' | 'scrollToTop' | 'scrollToElement'>) => ReactNode;
};

/** One scroll area with the cards, and under it a fixed bar with the screen's main action. */
export function NewProductLayoutProvider({ contentContainerStyle, children, fixedChildren }: Props) {
  const scroll = useRef<ScrollView>(null);
  const [layout] = useState(() => layoutOf(scroll));
  return (
    <LayoutContext value={layout}>
      <KsScrollView ref={scroll} contentContainerStyle={contentContainerStyle}>
        {children}
      </KsScrollView>
      <View style={styles.bar}>
        <ActionIcon name="chevron-down-circle" aria-label="La sfârșit" onPress={layout.scrollToEnd} />
        {fixedChildren?.(layout)}
        <ActionIcon name="chevron-up-circle" aria-label="La început" onPress={layout.scrollToTop} />
      </View>
    </LayoutContext>
  );
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: space.normal,
    paddingVertical: space.normal,
  },
});
