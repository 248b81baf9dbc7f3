import { StyleSheet } from 'react-native';
import { SkeletonLoader } from '@/components/SkeletonLoader';
import { space } from '@/theme/space';

export const StatisticsListLoading = ({ rows = 15, rowHeight = 25 }: { rows?: number; rowHeight?: number }) => (
  <SkeletonLoader style={styles.column}>
    {Array.from({ length: rows }, (_, place) => place).map((place) => (
      <SkeletonLoader.Item key={place} style={{ height: rowHeight }} />
    ))}
  </SkeletonLoader>
);

const styles = StyleSheet.create({ column: { gap: space.normal } });
