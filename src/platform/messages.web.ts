import { messageAddress } from './messageAddress';

/** The page stays: a browser hands such an address on to the system. */
export async function writeMessage(phoneNumber: string, text: string): Promise<void> {
  window.location.href = messageAddress(phoneNumber, text);
}

export async function writeMail(address: string): Promise<void> {
  window.location.href = `mailto:${address}`;
}
