import { act, renderHook } from '@testing-library/react-native';
import { portOf } from '@/components/inputs/formPort';
import { addressAt } from '../address/address';
import { ion } from '../samples';
import { chooseCitizenship } from './clientValues';
import { useClientForm } from './useClientForm';

const open = () => renderHook(() => useClientForm(ion)).result;

test('a mailing address is there only once it was added, and goes when the changes are given up', () => {
  const form = open();
  const port = portOf(form.current.form.control);
  port.listen('mailingAddress.addressType', () => {});
  expect(form.current.form.read().mailingAddress).toBeUndefined();

  const mailingAddress = addressAt('MAILING');
  act(() => form.current.form.update((values) => ({ ...values, mailingAddress })));
  expect(port.get('mailingAddress.addressType')).toBe('MAILING');
  expect(form.current.form.read().mailingAddress).toEqual(mailingAddress);

  act(() => form.current.send({ type: 'discard' }));
  expect(form.current.form.read().mailingAddress).toBeUndefined();
});

test('several fields change together, and messages stay until the next save', () => {
  const { form } = open().current;
  const port = portOf(form.control);
  for (const field of ['idSerial', 'idType', 'address.cityId']) port.listen(field, () => {});
  act(() => form.refuse({ 'mailingAddress.cityId': 'Orasul este obligatoriu!', email: 'Email invalid' }));
  expect(port.get('addressKey')).toBe('mailingAddress');
  act(() => form.update((values) => chooseCitizenship(values, 40)));
  expect([port.get('idSerial'), port.get('idType'), port.error('email')]).toEqual([
    '',
    'RESIDENCY_PERMIT',
    'Email invalid',
  ]);
});
