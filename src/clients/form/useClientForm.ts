import { useEffect, useState } from 'react';
import { useForm } from 'react-hook-form';
import type { ClientResponse } from '@/api/records/clients';
import type { Errors } from '../rules';
import { type ClientFormEvent, firstRefused, formStep, newClientForm, storedClientForm } from './clientForm';
import type { ClientFormValues, PrefillClient } from './clientValues';

/** A client's form at work: what it shows, and the inputs that it fills. */
export function useClientForm(initialClient?: ClientResponse, prefillClient?: PrefillClient) {
  const [state, setState] = useState(() =>
    initialClient ? storedClientForm(initialClient) : newClientForm(prefillClient!),
  );
  const send = (event: ClientFormEvent) => setState((now) => formStep(now, event));

  const [followed, setFollowed] = useState(initialClient);
  if (initialClient && initialClient !== followed) {
    setFollowed(initialClient);
    send({ type: 'read', client: initialClient });
  }

  const { control, getValues, setValue, setError, clearErrors, reset } = useForm({ defaultValues: state.filled });
  useEffect(() => reset(state.filled), [reset, state.filled]);

  /** The form library makes an empty record of an address that some field only waits for. */
  const read = (): ClientFormValues => {
    const values = getValues();
    return values.mailingAddress?.addressType ? values : { ...values, mailingAddress: undefined };
  };
  const update = (change: (values: ClientFormValues) => ClientFormValues) => {
    const values = read();
    const changed = change(values);
    for (const key of Object.keys(changed) as (keyof ClientFormValues)[]) {
      if (changed[key] !== values[key]) setValue(key, changed[key]);
    }
  };
  /** Messages stay until the next save. One of an address opens its tab. */
  const refuse = (errors: Errors) => {
    clearErrors();
    const { addressKey } = firstRefused(errors);
    if (addressKey) setValue('addressKey', addressKey);
    for (const [field, message] of Object.entries(errors)) {
      setError(field as keyof ClientFormValues, { type: 'rule', message });
    }
  };
  return { state, send, form: { control, read, update, refuse, clearErrors } };
}

export type ClientFormHandle = ReturnType<typeof useClientForm>['form'];

export interface ClientFieldsProps {
  form: ClientFormHandle;
  isEditForm: boolean;
  /** Being saved. */
  isLoading: boolean;
  initialClient?: ClientResponse;
  /** Only the number of a new person can be typed. */
  showIdentifier: boolean;
}
