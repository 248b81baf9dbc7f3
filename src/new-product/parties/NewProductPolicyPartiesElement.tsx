import { StyleSheet, View } from 'react-native';
import { KsAlert } from '@/components/KsAlert';
import { space } from '@/theme/space';
import type { CardProps } from '../frame/kinds';
import { useSale } from '../frame/selling';
import { hasShares } from '../product/shares';
import { Parties } from './Parties';
import { addableTypes, needsPersonAsClient } from './rows';

const PERSON_AS_CLIENT =
  'Deoarece asiguratorul nu acceptă ca și client o persoană juridică, clientul introdus la primul pas va fi folosit ca ' +
  'și contractant, iar primul asigurat din tabelul de mai sus va fi folosit drept client.';

/** The card for people on the policy besides the client, such as a separate policyholder. */
export function NewProductPolicyPartiesElement({ view, enter }: CardProps) {
  const {
    parties = [],
    assistantId,
    addable,
    withQuota,
    needsPerson,
  } = useSale((c) => ({
    parties: c.shared.policyParties,
    assistantId: c.sale.selectedUser?.id,
    addable: addableTypes(c.shared.policyParties ?? [], c.product, !!view.extra?.withoutContractor),
    withQuota: hasShares(c),
    needsPerson: needsPersonAsClient(c),
  }));
  return (
    <View style={styles.column}>
      <Parties
        parties={parties}
        onChangeParties={(policyParties) => enter('shared', { policyParties })}
        view="ADD"
        withQuota={withQuota}
        addable={addable}
        hideAddButton={!addable.length}
        allowInsuredPJ={!needsPerson}
        behalfAssistantId={assistantId}
      />
      {needsPerson && (
        <KsAlert
          color="orange"
          icon="information-outline"
          title="Caz particular de emitere"
          message={PERSON_AS_CLIENT}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({ column: { gap: space.normal } });
