import { action, type Desk, type Toast } from '@/components/dialogs/press';
import type { IconName } from '@/components/KsIcon';
import { openAddress } from '@/platform/browser';
import { clipboard } from '@/platform/clipboard';
import type { DocumentTypesChoice } from './documentChoice';

/** Someone who has documents to sign. */
export interface Signing {
  /** Which documents, and by whom; `undefined`: the user left. */
  choose: (desk: Desk) => Promise<SigningChoice | undefined>;
  /** Has the backend make a new link. */
  link: (request: LinkRequest, desk: Desk) => Promise<string>;
  /** Has the backend send the link by e-mail. */
  mail: (link: string, desk: Desk) => Promise<unknown>;
  /** A link was made: from now on the documents may get signed. */
  onLink: () => void;
}
export type SigningChoice = DocumentTypesChoice & { representativeId?: string };
/** Without a DNT no kinds of product are named. */
type LinkRequest = Omit<SigningChoice, 'productTypesIds'> & { productTypeIds?: number[] };

type Delivery = (link: string, signing: Signing, desk: Desk) => Promise<unknown>;

const signingAction = (title: string, icon: IconName, deliver: Delivery, done?: Toast) =>
  action<Signing, SigningChoice>({
    title,
    icon,
    ask: ([signing], desk) => signing.choose(desk),
    run: async ([signing], { productTypesIds: ids, ...choice }, desk) => {
      const link = await signing.link({ ...choice, productTypeIds: ids.length ? ids : undefined }, desk);
      signing.onLink();
      await deliver(link, signing, desk);
    },
    done,
    reload: false,
  });

export const signNow = signingAction('Completează și semnează', 'file-sign', openAddress);

export const copySigningLink = signingAction('Copiază link', 'content-copy', (link) => clipboard.write(link), {
  title: 'Semnare documente',
  text: 'Link-ul a fost generat și copiat.',
});

export const mailSigningLink = signingAction(
  'Trimite link pe email',
  'email-fast',
  (link, signing, desk) => signing.mail(link, desk),
  { title: 'Succes!', text: 'Link-ul a fost trimis cu succes către client.' },
);
