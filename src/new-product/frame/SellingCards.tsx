import { StyleSheet, View } from 'react-native';
import { space } from '@/theme/space';
import { elementKinds } from '../elementKinds';
import type { SellingScreen } from '../sale/press';
import { ActionButton } from './ActionButton';
import { NewProductLayoutProvider } from './layout';
import { NewProductElementor } from './NewProductElementor';

/** A declared screen: its picture, its cards and the bar with its action. */
export function SellingCards({ screen: { head: Head, action } }: { screen: SellingScreen }) {
  return (
    <NewProductLayoutProvider
      contentContainerStyle={styles.content}
      fixedChildren={() => <ActionButton action={action} />}
    >
      {Head && (
        <View style={styles.head}>
          <Head />
        </View>
      )}
      <NewProductElementor kinds={elementKinds} />
    </NewProductLayoutProvider>
  );
}

const styles = StyleSheet.create({
  content: { paddingVertical: space.normal, gap: space.section },
  head: { alignItems: 'center' },
});
