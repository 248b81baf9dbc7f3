import { useEffect, useEffectEvent, useState } from 'react';
import { type DefaultValues, type FieldValues, type Resolver, useForm } from 'react-hook-form';

/** What the user changed stays, all else is as it was read now. */
export type Follow<Values> = (values: Values, before: Values, after: Values) => Values;

/**
 * A form over a record that may be read again while it is edited. `before` holds what was read last: only what differs
 * from it is a change. `read` must stay the same object until the record is another.
 */
export function useRecordForm<Values extends FieldValues>(
  read: Values,
  { follow, resolver }: { follow: Follow<Values>; resolver: Resolver<Values> },
) {
  const [before, setBefore] = useState(read);
  const form = useForm<Values>({ defaultValues: read as DefaultValues<Values>, resolver });
  const takeOver = useEffectEvent(() => {
    if (read === before) return;
    form.reset(follow(form.getValues(), before, read), { keepErrors: true, keepIsSubmitted: true });
    setBefore(read);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: another copy of the record fills the form again
  useEffect(() => void takeOver(), [read]);
  return {
    form,
    before,
    /** What the form holds now is stored: the next read may say it otherwise. */
    settle: () => setBefore(structuredClone(form.getValues())),
    discard: () => form.reset(before),
  };
}
