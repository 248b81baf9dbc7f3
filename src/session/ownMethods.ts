import { useEffect } from 'react';
import { rereadUser } from './cache';
import { useUserDetails } from './user';

/**
 * The payment methods that the user himself may take, by their numbers. Where he has none he is read again: a new user may
 * have been granted some meanwhile.
 */
export function useOwnMethods(): number[] {
  const { currentUser } = useUserDetails();
  const own = currentUser?.paymentMethods ?? [];
  const hasNone = !own.length;
  useEffect(() => {
    if (hasNone) void rereadUser();
  }, [hasNone]);
  return own;
}
