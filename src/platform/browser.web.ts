import { showAlert } from './alert';
import { webAddress } from './webAddress';

/** A browser keeps back a tab that opens long after the press that asked for it: then another press opens it. */
export async function openAddress(given: string): Promise<void> {
  const address = webAddress(given);
  const tab = window.open(address, '_blank');
  if (tab) tab.opener = null;
  else {
    showAlert('Pagina este pregătită', undefined, [
      { text: 'Deschide', onPress: () => window.open(address, '_blank', 'noopener') },
    ]);
  }
}
