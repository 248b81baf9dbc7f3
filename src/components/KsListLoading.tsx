import { StyleSheet } from 'react-native';
import { space } from '@/theme/space';
import { KsScrollView } from './KsScrollView';
import { SkeletonLoader } from './SkeletonLoader';

type Props = { numberOfElements?: number; itemSize?: number };

export function KsListLoading({ numberOfElements = 5, itemSize = 160 }: Props) {
  const indexes = Array.from({ length: numberOfElements }, (_, index) => index);
  return (
    <KsScrollView>
      <SkeletonLoader style={styles.list}>
        {indexes.map((index) => (
          <SkeletonLoader.Item key={index} style={{ height: itemSize }} />
        ))}
      </SkeletonLoader>
    </KsScrollView>
  );
}

const styles = StyleSheet.create({ list: { gap: space.normal } });
