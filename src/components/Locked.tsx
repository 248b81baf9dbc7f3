import { createContext, type PropsWithChildren, use } from 'react';

const IsLocked = createContext(false);

/**
 * Disables everything inside while `value` is `true`, for example while a form is being saved. An inner `Locked` with
 * `value={false}` doesn't enable its children. Use `Unlocked` for that.
 */
export const Locked = ({ value, children }: PropsWithChildren<{ value: boolean }>) => (
  <IsLocked value={use(IsLocked) || value}>{children}</IsLocked>
);

/** Keeps its children enabled inside a `Locked`. Not for fields that are being saved: changes would be lost. */
export const Unlocked = ({ children }: PropsWithChildren) => <IsLocked value={false}>{children}</IsLocked>;

export const useLocked = (): boolean => use(IsLocked);
