import { act, renderHook } from '@testing-library/react-native';
import { filled } from '../form/rules';
import { createSale } from '../sale/sale';
import { facts, trip } from '../sale/samples';
import { SellingContext } from './selling';
import { useNewProductElementorForm } from './useNewProductElementorForm';

const product = (vendorProductId: number) => ({ selectedSubProduct: { productId: 1, vendorProductId } });

function open(withVendorProductId: boolean) {
  const sale = createSale({ screen: trip, facts });
  sale.open();
  const settings = {
    key: 'travel',
    form: 'productForm',
    withVendorProductId,
    validate: { plan: filled('Alege un plan'), zone: filled('Alege o zonă') },
  } as const;
  const wrapper = ({ children }: { children: React.ReactNode }) => (
    <SellingContext value={sale}>{children}</SellingContext>
  );
  return { sale, form: renderHook(() => useNewProductElementorForm(settings), { wrapper }).result };
}

test('several writes in one handler build on each other', () => {
  const { form } = open(false);
  act(() => {
    form.current.setFieldError('plan', 'a');
    form.current.setFieldError('zone', 'b');
    form.current.setFieldValue('plan', 'x');
  });
  expect([form.current.values, form.current.errors.plan, form.current.errors.zone]).toEqual([
    { plan: 'x' },
    undefined,
    'b',
  ]);
  act(() => form.current.setValues((v) => ({ zone: v.plan })));
  expect([form.current.values, form.current.errors]).toEqual([{ zone: 'x' }, {}]);
});

test('validating answers true for a failure; a choice of nothing changes nothing', () => {
  const { form } = open(false);
  expect(form.current.isValid()).toBe(false);
  let failed = false;
  act(() => {
    failed = form.current.validate();
  });
  expect([failed, form.current.errors]).toEqual([true, { plan: 'Alege un plan', zone: 'Alege o zonă' }]);
  act(() => form.current.setValues({ plan: 'a', zone: 'b' }));
  act(() => form.current.getInputProps('plan').onSelection({ selectedData: [{ value: '' }] }));
  expect([form.current.validate(), form.current.values.plan]).toEqual([false, 'a']);
});

test('each insurer product has its own form, and a reset empties all', () => {
  const { sale, form } = open(true);
  const choose = (id: number) => act(() => sale.put('shared', product(id)));
  choose(1105);
  act(() => form.current.setFieldValue('plan', 'A'));
  choose(27);
  expect(form.current.values).toEqual({});
  act(() => form.current.setFieldValue('plan', 'B'));
  choose(1105);
  expect(form.current.values).toEqual({ plan: 'A' });
  act(() => form.current.reset());
  choose(27);
  expect(form.current.values).toEqual({});
});
