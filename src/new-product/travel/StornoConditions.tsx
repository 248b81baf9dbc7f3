import { Col } from '@/components/Grid';
import { KsAlert } from '@/components/KsAlert';
import { KsText, SELECTABLE_TAKES_PRESSES } from '@/components/KsText';
import { writeMail } from '@/platform/messages';
import { settings } from '@/platform/settings';

/** Explains when cancellation insurance (storno) starts, and that short policies need the underwriters' approval. */
export default function StornoConditions() {
  const address = settings.underwritingEmail;
  return (
    <Col>
      <KsAlert color="yellow" icon="alert-outline" title="Atentie">
        <KsText variant="titleSmall">
          Data de inceput a politei va fi ziua de maine. Campul 'Data Inceput Polita' va fi ignorat.
        </KsText>
        <KsText variant="titleSmall" {...(SELECTABLE_TAKES_PRESSES && { selectable: false })}>
          Pentru o perioada mai mica sau egala cu 30 de zile este nevoie de acordul Departamentului Subscriere! In cazul
          unei polite cu perioada mai mica de 30 de zile, va rugam sa trimiteti Contractul de comercializare servicii
          turistice pe adresa{' '}
          {address ? (
            <KsText variant="titleSmall" color="primary" role="link" onPress={() => writeMail(address)}>
              {address}
            </KsText>
          ) : (
            'acestuia.'
          )}
        </KsText>
      </KsAlert>
    </Col>
  );
}
