import { KeyboardAvoidingView, type KeyboardAvoidingViewProps, StyleSheet } from 'react-native';

/** Shrinks by the keyboard's height, so that the field being edited stays in sight. */
export function KsKeyboardAvoidingView({ style, ...props }: KeyboardAvoidingViewProps) {
  return <KeyboardAvoidingView behavior="height" style={[styles.fill, style]} {...props} />;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
