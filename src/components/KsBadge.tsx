import { StyleSheet, View } from 'react-native';
import { pill, space, tint } from '@/theme/space';
import { useColors } from '@/theme/theme';
import type { ColorKey } from '@/theme/themes';
import { KsText } from './KsText';

export function KsBadge({ name, color = 'primary' }: { name: string; color?: ColorKey }) {
  const colors = useColors();
  return (
    <View style={[styles.pill, { backgroundColor: tint(colors[color]) }]}>
      <KsText variant="labelMedium" fw="bold" color={color}>
        {name}
      </KsText>
    </View>
  );
}

const styles = StyleSheet.create({
  pill: {
    alignSelf: 'center',
    borderRadius: pill,
    paddingHorizontal: space.normal,
    paddingVertical: space.tight,
  },
});
