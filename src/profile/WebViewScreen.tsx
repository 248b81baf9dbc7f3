import { type RouteProp, useRoute } from '@react-navigation/native';
import { StyleSheet } from 'react-native';
import { WebView, type WebViewProps } from 'react-native-webview';
import { Layout } from '@/components/Layout';
import { useStatusBarColors } from '@/components/useStatusBarColors';

/** Another site's page within the app. The route holds the view's own settings. */
export default function WebViewScreen() {
  useStatusBarColors('BACKGROUND');
  const { params } = useRoute<RouteProp<{ page: WebViewProps }>>();
  return (
    <Layout withHeader style={styles.wide}>
      <WebView {...params} />
    </Layout>
  );
}

const styles = StyleSheet.create({ wide: { paddingHorizontal: 0 } });
