import { type Action, action } from '@/components/dialogs/press';

const turned = (title: string, when: Action['when']) =>
  action({ title, icon: 'reload', when, reload: false, run: (_rows, _answer, { flip }) => flip('refunds') });

/** Reports leave refunds out until the user asks for them: their fixed filters follow the switch `refunds`. */
export const refundSwitch = [
  turned('Afișează restituri', ({ on }) => !on.refunds),
  turned('Ascunde restituiri', ({ on }) => !!on.refunds),
];
