import { ScrollView, StyleSheet, View } from 'react-native';
import { KsButton } from '@/components/KsButton';
import { type IconName, KsIcon } from '@/components/KsIcon';
import { KsText } from '@/components/KsText';
import { SafeScreen } from '@/components/Layout';
import { space } from '@/theme/space';

type Props = { icon: IconName; title: string; text: string; button: string; onPress: () => unknown };

/** A screen that explains one step and offers it. */
export function Invitation({ icon, title, text, button, onPress }: Props) {
  return (
    <SafeScreen>
      <ScrollView contentContainerStyle={styles.content}>
        <View style={styles.picture}>
          <KsIcon name={icon} size={150} color="primary" />
        </View>
        <KsText variant="headlineMedium" fw="bold" role="heading">
          {title}
        </KsText>
        <KsText style={styles.text}>{text}</KsText>
        <KsButton icon="camera" onPress={onPress}>
          {button}
        </KsButton>
      </ScrollView>
    </SafeScreen>
  );
}

const styles = StyleSheet.create({
  content: { flexGrow: 1, alignItems: 'center', justifyContent: 'center', gap: space.section, padding: space.section },
  picture: { flexGrow: 1, maxHeight: 400, justifyContent: 'center' },
  text: { textAlign: 'center' },
});
