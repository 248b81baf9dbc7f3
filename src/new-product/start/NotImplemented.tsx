import { StyleSheet } from 'react-native';
import { KsText } from '@/components/KsText';
import { space } from '@/theme/space';

export const NotImplemented = () => <KsText style={styles.words}>Nu este implementat</KsText>;

const styles = StyleSheet.create({ words: { marginTop: space.section, textAlign: 'center' } });
