import { type ReactNode, type RefObject, useEffect, useEffectEvent, useRef, useState } from 'react';
import { Pressable, StyleSheet, useWindowDimensions, View } from 'react-native';
import { Portal, Surface } from 'react-native-paper';
import { onBack } from '@/platform/back';
import { focusOn, keepFocus } from '@/platform/focus';
import { listenToKeys } from '@/platform/keyboard';
import { corner, space } from '@/theme/space';
import { useColors } from '@/theme/theme';

type Place = { x: number; y: number; width: number; height: number };

type Props = {
  /** What the popup hangs on. */
  anchor: RefObject<View | null>;
  visible: boolean;
  /** A press beside the popup, the back key or Escape. */
  onDismiss: () => void;
  /** False leaves the keyboard where it is, in a field that the popup helps to fill. */
  takesFocus?: boolean;
  width: number;
  height: number;
  children?: ReactNode;
};

/** A small window under what opened it, or over it where there is no room below. */
export function KsPopup({ visible, ...props }: Props) {
  return visible && <OpenPopup {...props} />;
}

function OpenPopup({ anchor, onDismiss, takesFocus = true, width, height, children }: Omit<Props, 'visible'>) {
  const colors = useColors();
  const window = useWindowDimensions();
  const [place, setPlace] = useState<Place>();
  const dismiss = useEffectEvent(() => {
    onDismiss();
    return true;
  });
  useEffect(() => {
    anchor.current?.measureInWindow((x, y, width, height) => setPlace({ x, y, width, height }));
  }, [anchor]);
  useEffect(() => onBack(() => dismiss(), 'dialog'), []);
  useEffect(() => listenToKeys((key) => key === 'Escape' && dismiss(), 'popup'), []);
  if (!place) return null;
  return (
    <Portal>
      <Pressable accessible={false} tabIndex={-1} style={StyleSheet.absoluteFill} onPress={onDismiss} />
      <Surface
        elevation={3}
        style={[styles.popup, { backgroundColor: colors.background, width }, placeOf(place, window, { width, height })]}
      >
        <Content height={height} takesFocus={takesFocus}>
          {children}
        </Content>
      </Surface>
    </Portal>
  );
}

type ContentProps = Pick<Props, 'height' | 'takesFocus' | 'children'>;

function Content({ height, takesFocus, children }: ContentProps) {
  const view = useRef<View>(null);
  useEffect(() => {
    if (!takesFocus) return;
    const giveBack = keepFocus();
    focusOn(view.current);
    return giveBack;
  }, [takesFocus]);
  return (
    <View ref={view} tabIndex={-1} style={[styles.content, { maxHeight: height }]}>
      {children}
    </View>
  );
}

type Size = { width: number; height: number };

function placeOf(anchor: Place, window: Size, popup: Size) {
  const rightmost = window.width - popup.width - space.tight;
  const left = Math.max(space.tight, Math.min(anchor.x, rightmost));
  const below = anchor.y + anchor.height + space.tight;
  const fitsBelow = below + popup.height <= window.height;
  return fitsBelow || anchor.y < popup.height
    ? { left, top: below }
    : { left, bottom: window.height - anchor.y + space.tight };
}

const styles = StyleSheet.create({
  popup: { position: 'absolute', borderRadius: corner },
  content: { borderRadius: corner, overflow: 'hidden', outlineWidth: 0 },
});
