import { createContext, type PropsWithChildren, use } from 'react';

const IsLocked = createContext(false);

/**
 * Around what is being stored, or looked up to be replaced. For that moment nothing within takes a press or a key, and it
 * goes on showing what it shows. What stands in something locked is locked itself.
 */
export const Locked = ({ value, children }: PropsWithChildren<{ value: boolean }>) => (
  <IsLocked value={use(IsLocked) || value}>{children}</IsLocked>
);

/** Within it: where nothing is stored, whoever corrects himself meanwhile loses nothing. */
export const Unlocked = ({ children }: PropsWithChildren) => <IsLocked value={false}>{children}</IsLocked>;

export const useLocked = (): boolean => use(IsLocked);
