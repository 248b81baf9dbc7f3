import { StyleSheet, View } from 'react-native';
import type { LoggedRequest } from '@/api/networkLog';
import { KsModal } from '@/components/dialogs/KsModal';
import { KsButton } from '@/components/KsButton';
import { KsText } from '@/components/KsText';
import { shareText } from '@/platform/share';
import { space } from '@/theme/space';
import { bodyText, curlOf, headerText, requestText, statusText, timeText } from './requestTexts';

type Props = { request?: LoggedRequest; onClose: () => void };

/** Shows a logged request and its response. The log contains no credentials. */
export function RequestDetails({ request, onClose }: Props) {
  return (
    <KsModal visible={!!request} toggleModal={onClose} title={request && `${request.method} ${statusText(request)}`}>
      {request && <Content request={request} />}
    </KsModal>
  );
}

function Content({ request }: { request: LoggedRequest }) {
  const parts = {
    Adresă: request.url,
    Moment: timeText(request),
    'Antetele cererii': headerText(request.requestHeaders),
    'Corpul cererii': bodyText(request.requestBody),
    'Antetele răspunsului': headerText(request.responseHeaders),
    'Corpul răspunsului': bodyText(request.responseBody),
  };
  return (
    <View style={styles.column}>
      <View style={styles.actions}>
        <KsButton icon="share-variant" onPress={() => shareText(requestText(request), 'cerere.txt')}>
          Distribuie
        </KsButton>
        <KsButton icon="console" color="background" onPress={() => shareText(curlOf(request), 'cerere.sh')}>
          cURL
        </KsButton>
      </View>
      {Object.entries(parts).map(
        ([title, text]) =>
          text && (
            <View key={title}>
              <KsText variant="titleSmall">{title}</KsText>
              <KsText variant="bodySmall">{text}</KsText>
            </View>
          ),
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  column: { gap: space.wide },
  actions: { flexDirection: 'row', gap: space.normal },
});
