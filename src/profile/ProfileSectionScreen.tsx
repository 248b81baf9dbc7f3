import { useRoute } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import { Layout } from '@/components/Layout';
import { useStatusBarColors } from '@/components/useStatusBarColors';
import { space } from '@/theme/space';
import { contentOf, type ProfileSectionEntry } from './sections';

type Params = { section: ProfileSectionEntry; assistantId: number };

export default function ProfileSectionScreen() {
  useStatusBarColors('BACKGROUND');
  const { section, assistantId } = useRoute().params as Params;
  const Content = contentOf(section.key);
  return (
    <Layout withHeader title={section.name} style={styles.content}>
      {Content && <Content assistantId={assistantId} />}
    </Layout>
  );
}

const styles = StyleSheet.create({ content: { paddingVertical: space.normal } });
