import type { AnyForm, Loose, Rule, Values } from '../form/rows';
import type { FormArea, FormPlace } from '../sale/record';
import { formIn } from '../sale/record';
import type { CardName } from '../sale/screen';
import { useSale, useSelling } from './selling';

interface Settings {
  /** The area of the record, and the form's name in it. */
  key: FormArea;
  form: string;
  validate?: { [field: string]: Rule<Loose> | undefined };
  /** One form is kept for each insurer product. */
  withVendorProductId?: boolean;
  /** Whose messages a change takes away. */
  card?: CardName;
}
interface Selection {
  selectedData: { value?: unknown }[];
}

const noRows: AnyForm = { rows: [] };

/**
 * A form of the record for a card that is drawn by hand. The component draws again on every change of the form; a form
 * that is declared as rows needs none of this.
 */
export function useNewProductElementorForm({ key, form, validate = {}, withVendorProductId, card }: Settings) {
  const sale = useSelling();
  const product = useSale((c) => (withVendorProductId ? c.product : undefined));
  const place: FormPlace = { area: key, form, product };
  const { values = {}, errors = {} } = useSale((c) => formIn(c.sale, place));
  const open = sale.formAt(place, noRows, card);

  const setFieldValue = (field: string, value: unknown) => open.port.set(field, value);
  const setErrors = (messages: { [field: string]: string | undefined }) => open.fail(messages);
  const refused = () => {
    const { values: v = {} } = formIn(sale.now(), place);
    const messages = Object.entries(validate).map(([field, rule]) => [field, rule?.(v[field], v, open.context())]);
    return Object.fromEntries(messages.filter(([, message]) => message)) as { [field: string]: string };
  };
  return {
    values,
    errors,
    setFieldValue,
    getInputProps: (field: string) => ({
      value: values[field],
      error: errors[field],
      onChangeText: (text: string) => setFieldValue(field, text),
      onSelection: ({ selectedData: [chosen] }: Selection) => {
        if (chosen?.value) setFieldValue(field, chosen.value);
      },
    }),
    /** Replaces all values, and takes all messages away. */
    setValues: (next: Values | ((v: Values) => Values)) => open.replace(next),
    /** Removes the form, of every product. */
    reset: () => sale.enter(card, key, { [form]: undefined }),
    setFieldError: (field: string, message: string) => setErrors({ [field]: message }),
    clearFieldError: (field: string) => setErrors({ [field]: undefined }),
    /** Marks the refused fields. True when there are any. */
    validate: () => {
      const messages = refused();
      if (Object.keys(messages).length) setErrors(messages);
      return Object.keys(messages).length > 0;
    },
    isValid: () => !Object.keys(refused()).length,
  };
}
