import { act, renderHook } from '@testing-library/react-native';
import { portOf } from '@/components/inputs/formPort';
import { addressAt } from '../address/address';
import { checkClient } from '../rules';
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

test('several fields change together, and a message goes once its field is right', () => {
  const { form } = open().current;
  const port = portOf(form.control);
  for (const field of ['idSerial', 'idType', 'email', 'mailingAddress.cityId']) port.listen(field, () => {});
  const mailingAddress = { ...addressAt('MAILING'), cityId: undefined };
  act(() => form.update((values) => ({ ...values, mailingAddress, email: 'ion@', phoneNumber: '' })));
  act(() => form.refuse(checkClient(form.read())));
  expect(port.get('addressKey')).toBe('address');
  act(() => form.update((values) => chooseCitizenship(values, 40)));
  expect([port.get('idSerial'), port.get('idType'), port.error('email')]).toEqual([
    '',
    'RESIDENCY_PERMIT',
    'Email-ul este invalid!',
  ]);

  act(() => port.set('email', 'ion@example.ro'));
  act(() => port.set('phoneNumber', '07'));
  expect([port.error('email'), port.error('phoneNumber')]).toEqual([undefined, 'Minim 8 caractere']);
  expect(port.error('mailingAddress.cityId')).toBe('Orasul este obligatoriu!');
  act(() => form.update((values) => ({ ...values, mailingAddress: undefined })));
  expect([form.read().mailingAddress, port.error('mailingAddress.cityId')]).toEqual([undefined, undefined]);
});
