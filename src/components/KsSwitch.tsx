import type { ComponentProps } from 'react';
import { StyleSheet, View } from 'react-native';
import { Switch } from 'react-native-paper';
import { space } from '@/theme/space';
import { KsText } from './KsText';

type Props = ComponentProps<typeof Switch> & { title?: string; required?: boolean };

export function KsSwitch({ title, required = false, ...props }: Props) {
  return (
    <View style={styles.row}>
      <Switch aria-label={title} {...props} />
      {title && (
        <KsText variant="labelLarge" style={styles.title}>
          {title}{' '}
          {required && (
            <KsText variant="labelLarge" color="red">
              *
            </KsText>
          )}
        </KsText>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: space.normal },
  title: { flexShrink: 1 },
});
