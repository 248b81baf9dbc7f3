import { createContext, useContext } from 'react';
import { carryIntoSheets } from '@/components/dialogs/KsModal';
import type { OpenForm } from './open';

export const FormContext = createContext<OpenForm | undefined>(undefined);
carryIntoSheets(FormContext);

/** Lists of the form around are being read: a select without options shows that it waits for them. */
export const ListsAwaited = createContext(false);
carryIntoSheets(ListsAwaited);

/** The form around this component. */
export function useForm(): OpenForm {
  const form = useContext(FormContext);
  if (!form) throw new Error('useForm must be used within a form');
  return form;
}
