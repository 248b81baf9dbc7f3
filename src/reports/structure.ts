import { action } from '@/components/dialogs/press';

/** Flips between the user's own data and that of the assistants below him. */
const flip = {
  reload: false,
  run: (_rows: unknown, _answer: unknown, desk: { flip: (name: string) => void }) => desk.flip('structure'),
} as const;

export const seeStructure = action({
  ...flip,
  title: 'Vezi Structura',
  icon: 'account-multiple',
  when: ({ on }) => !on.structure,
});

export const seeOwn = action({ ...flip, title: 'Vezi Personal', icon: 'account', when: ({ on }) => !!on.structure });
