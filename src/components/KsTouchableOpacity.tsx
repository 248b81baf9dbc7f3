import { createContext, type ReactNode, type Ref, use } from 'react';
import {
  type GestureResponderEvent,
  Platform,
  Pressable,
  type PressableProps,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';
import { useLocked } from './Locked';
import { type PressHandler, usePress } from './usePress';

export type KsTouchableOpacityProps = Omit<PressableProps, 'style' | 'children' | 'onPress' | 'hitSlop'> & {
  children?: ReactNode;
  /** The opacity while pressed. */
  activeOpacity?: number;
  disabledOpacity?: number;
  /** Whether it is the one of several that is in force, for screen readers. */
  chosen?: boolean;
  style?: StyleProp<ViewStyle>;
  /** A handler that returns a promise can't run again before it ends. */
  onPress?: PressHandler<GestureResponderEvent> | null;
  /** Told when such a promise takes long enough to be shown, and when it has ended. */
  onBusy?: (busy: boolean) => void;
  /** How far around the drawn area a press still counts. */
  margin?: number;
  ref?: Ref<View>;
};

/** True within something to press. Text there can't be selected: that would take the press. */
export const WithinPress = createContext(false);

export function KsTouchableOpacity({
  children,
  activeOpacity,
  disabledOpacity = 0.7,
  disabled: isOff = false,
  chosen,
  style,
  onPress,
  onBusy,
  margin = 0,
  accessible = true,
  ...props
}: KsTouchableOpacityProps) {
  const disabled = useLocked() || isOff;
  const { role = accessible && onPress ? 'button' : undefined } = props;
  // An icon within a field, such as one that empties a date, sends nothing.
  const press = usePress(onPress, { sends: role === 'button' && !use(WithinPress), onBusy });
  return (
    <Pressable
      accessible={accessible}
      tabIndex={accessible && onPress && !disabled ? 0 : -1}
      // In a browser only tabs and options are "selected".
      {...(Platform.OS === 'web' ? { 'aria-current': chosen } : { 'aria-selected': chosen })}
      {...props}
      role={role}
      disabled={disabled}
      onPress={onPress ? press : undefined}
      hitSlop={margin}
      style={({ pressed }) => [
        style,
        { opacity: disabled ? disabledOpacity : (pressed && (activeOpacity || PRESSED_OPACITY)) || 1 },
      ]}
    >
      {Platform.OS === 'web' && margin > 0 && <View style={[styles.margin, { inset: -margin }]} />}
      <WithinPress value={!!onPress}>{children}</WithinPress>
    </Pressable>
  );
}

const PRESSED_OPACITY = 0.9;

const styles = StyleSheet.create({
  // A browser knows no press area beyond the element.
  margin: { position: 'absolute' },
});
