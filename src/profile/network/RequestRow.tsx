import { StyleSheet, View } from 'react-native';
import type { LoggedRequest } from '@/api/networkLog';
import { KsText } from '@/components/KsText';
import { KsTouchableOpacity } from '@/components/KsTouchableOpacity';
import { corner, space } from '@/theme/space';
import { useColors } from '@/theme/theme';
import { statusText, timeText } from './requestTexts';

const hasFailed = ({ status = 0, error }: LoggedRequest) => !!error || status >= 400;

export function RequestRow({ request, onPress }: { request: LoggedRequest; onPress: () => void }) {
  const { lightGray } = useColors();
  return (
    <KsTouchableOpacity onPress={onPress} style={[styles.card, { backgroundColor: lightGray }]}>
      <View style={styles.line}>
        <KsText fw="bold" selectable={false}>
          {request.method}
        </KsText>
        <KsText fw="bold" color={hasFailed(request) ? 'redDark' : 'onBackground'} selectable={false}>
          {statusText(request)}
        </KsText>
        <KsText variant="labelSmall" selectable={false} style={styles.time}>
          {timeText(request)}
        </KsText>
      </View>
      <KsText variant="bodySmall" selectable={false}>
        {request.url}
      </KsText>
    </KsTouchableOpacity>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: corner, padding: space.normal, marginBottom: space.tight, gap: space.tight },
  line: { flexDirection: 'row', gap: space.normal },
  time: { marginLeft: 'auto' },
});
