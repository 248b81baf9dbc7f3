import { utils } from '../form/dictionary';
import type { Entry, Texts } from '../form/rows';
import { filled } from '../form/rules';
import { words } from '../form/words';
import type { InsurerProduct } from '../insurerProduct';

type Values = Texts<'travelDestination travelProgram'>;
type Destination = Entry & { type: string; travelPlan?: Entry[] };
interface Dict {
  travelDestination?: Destination[];
}
const { select, form } = words<Values, Dict>();

const safeTravel = form({
  dictionary: [utils('getOmniasigSafeTravelUtils')],
  rows: [
    select('travelDestination', 'Destinatie', 'travelDestination', { half: true, also: { travelProgram: undefined } }),
    select(
      'travelProgram',
      'Program de Calatorie',
      (v, c) => c.dict.travelDestination?.find((one) => one.type === v.travelDestination)?.travelPlan,
      { half: true },
    ),
  ],
  rules: {
    travelDestination: filled('Destinatia este obligatorie'),
    travelProgram: filled('Programul de Calatorie este obligatoriu'),
  },
});

export const omniasigSafeTravel: InsurerProduct = { id: 1152, name: 'Omniasig Safe Travel', form: safeTravel };
