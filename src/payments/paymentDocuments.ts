// Actions for installment reports: creating payment information and uploading a proof of payment.
import { type Action, action, allRowsShare, check, someRows } from '@/components/dialogs/action';
import { clientDocumentChecks } from '@/installments/checks';
import { isCredit, type PayableInstallment } from '@/installments/payableInstallment';
import { uploadProof } from '@/installments/paymentDocuments';

export const sendPaymentInfo = action<PayableInstallment, unknown>({
  title: 'Opțiuni Informare de Plată',
  icon: 'receipt-text',
  checks: [
    someRows('Nu ai selectat linii', 'Te rog selectează linii din tabel pentru a putea genera informarea de plată.'),
    ...clientDocumentChecks,
    check(
      (installments, { platform }) =>
        platform === 'FO' || installments.every(({ assistantId }) => assistantId === installments[0].assistantId),
      'Asistenti diferiti',
      'Te rog selectează linii din tabel cu clienti ai aceluiași asistent.',
    ),
    allRowsShare(
      ({ paymentMethod }) => paymentMethod === 'OP_Asigurator',
      'Metode de plată diferite',
      'Nu poți combina metoda de plată "OP Asigurator" cu alte metode de plată.',
    ),
    check(
      (installments) => !installments.some(isCredit),
      'Selecție cu diferențe negative!',
      'Nu poți genera informări de plată cu diferențe negative.',
    ),
  ],
  ask: (installments, { ask }) => {
    const { assistantId } = installments[0];
    return ask.dialog('PaymentInfoModal', { title: 'Opțiuni Informare de Plată', installments, assistantId });
  },
});

export const uploadProofOfPayment: Action<PayableInstallment> = {
  ...(uploadProof as Action),
  icon: 'file-upload',
  when: (c) => c.can('POLICIES_WRITE'),
  checks: [
    someRows('Selecție invalidă', 'Nu ai selectat nicio primă din tabel.'),
    allRowsShare<PayableInstallment>(
      ({ assistantId }) => assistantId,
      'Selecție invalidă',
      'Nu poti încărca dovada de plată pentru asistenți diferiți.',
    ),
  ],
  done: { title: 'Succes', text: 'Documentul s-a incarcat cu succes' },
};
