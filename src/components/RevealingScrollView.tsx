import { createContext, type Ref, use, useImperativeHandle, useRef } from 'react';
import { ScrollView, type ScrollViewProps, type View } from 'react-native';

const Reveal = createContext<(view: View) => void>(() => {});

/** Gives what scrolls a view of the same page onto the screen. */
export const useReveal = () => use(Reveal);

/** The library's types lack this method. */
type WithContent = ScrollView & { getInnerViewRef(): View | null };

/** What stays visible over the view that was asked for. */
const ABOVE = 60;

export function RevealingScrollView({ ref, ...props }: ScrollViewProps & { ref?: Ref<ScrollView> }) {
  const scroll = useRef<WithContent>(null);
  useImperativeHandle(ref, () => scroll.current as ScrollView);
  const reveal = (view: View) => {
    const page = scroll.current?.getInnerViewRef();
    if (page) view.measureLayout(page, (_, y) => scroll.current?.scrollTo({ y: Math.max(0, y - ABOVE) }));
  };
  return (
    <Reveal value={reveal}>
      <ScrollView {...props} ref={scroll} />
    </Reveal>
  );
}
