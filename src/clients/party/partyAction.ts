import { type Action, action } from '@/components/dialogs/press';
import type { PartyParams, SavedParty } from './params';

type Saving<R> = Pick<Action<R, SavedParty>, 'title' | 'icon' | 'run' | 'done'>;

/** Asks for a person and stores him: the form stays open, with all that was typed, until that went through. */
export function partyAction<R>(form: (row: R) => PartyParams | Promise<PartyParams>, saving: Saving<R>): Action<R> {
  const save = action<R, SavedParty>(saving);
  return action<R, SavedParty>({
    title: saving.title,
    icon: saving.icon,
    ask: async ([row], { ask, run }) =>
      ask.dialog('PartiesFormFieldsModal', {
        ...(await form(row)),
        beforeSubmitValidation: (saved) => run(save, [row], saved),
      }),
    reload: false,
  });
}
