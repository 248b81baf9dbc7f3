import {
  createContext,
  type Dispatch,
  type PropsWithChildren,
  type SetStateAction,
  useContext,
  useEffect,
  useEffectEvent,
  useState,
} from 'react';
import { useUnsaved } from './useUnsaved';

type IsUnsaved = () => boolean;
const FormsOfPage = createContext<Dispatch<SetStateAction<IsUnsaved[]>> | undefined>(undefined);

/** A page that asks, before it is left, whether one of the forms on it holds something that isn't stored. */
export function UnsavedForms({ children }: PropsWithChildren) {
  const [forms, setForms] = useState<IsUnsaved[]>([]);
  useUnsaved(forms.length > 0, () => forms.some((isUnsaved) => isUnsaved()));
  return <FormsOfPage value={setForms}>{children}</FormsOfPage>;
}

/** For a form that also stands in dialogs and sales: only `UnsavedForms` around it asks. `open` as in `useUnsaved`. */
export function useUnsavedForm(open: boolean, isUnsaved: IsUnsaved): void {
  const setForms = useContext(FormsOfPage);
  const isUnsavedNow = useEffectEvent(isUnsaved);
  useEffect(() => {
    if (!open || !setForms) return;
    const form = () => isUnsavedNow();
    setForms((forms) => [...forms, form]);
    return () => setForms((forms) => forms.filter((one) => one !== form));
  }, [open, setForms]);
}
