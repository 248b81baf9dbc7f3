import type { Toast } from '@/components/dialogs/press';
import { clipboard } from '@/platform/clipboard';

/** Puts a new payment link on the clipboard, for the client. Gives the words that say so. */
export async function copyPaymentLink(link: string): Promise<Toast> {
  await clipboard.write(link);
  return { title: 'Link-ul de plata a fost generat', text: 'Link-ul de plata a fost generat si copiat cu succes' };
}
