import type { AddressRequest } from '@/api/records/addresses';
import { type FormControl, portOf } from '@/components/inputs/formPort';
import { KsButton } from '@/components/KsButton';
import { KsDivider } from '@/components/KsDivider';
import { DecoupledAddressFields } from '../address/DecoupledAddressFields';
import { useAddress } from '../address/useAddress';
import { addressValues, type PartyValues } from './partyForm';

interface Props {
  control: FormControl<PartyValues>;
  readOnly?: boolean;
  /** The address of the main insured person. If it is set, a button copies it into this form. */
  offered?: AddressRequest;
}

export function PartyAddress({ control, readOnly, offered }: Props) {
  const { change } = useAddress(portOf(control), 'address');
  return (
    <>
      <KsDivider text="Adresa" />
      {offered && (
        <KsButton color="background" icon="content-copy" onPress={() => change(() => addressValues(offered))}>
          Preia adresa asiguratului principal
        </KsButton>
      )}
      <DecoupledAddressFields control={control} readOnly={readOnly} forEntity="party" />
    </>
  );
}
