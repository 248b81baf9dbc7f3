import type { PropsWithChildren } from 'react';
import { useUserDetails } from '@/session/user';

export type RightsRequirement = {
  rights?: string[];
  /** "allow" requires the permissions in `rights`. Any other value excludes users who have at least one of them. */
  type: string;
  /** With "AND" (the default), "allow" requires all permissions. With any other value, one permission is enough. */
  constraint?: string;
};

export function checkUserRights(
  { rights = [], type, constraint = 'AND' }: RightsRequirement,
  userRights: string[] = [],
): boolean {
  const hasRight = (right: string) => userRights.includes(right);
  if (type !== 'allow') return !rights.some(hasRight);
  return constraint === 'AND' ? rights.every(hasRight) : rights.some(hasRight);
}

/** Renders its children if `checkUserRights` returns `true` for the user. Without `rights`, always renders them. */
export function KsRoleProtection({ children, ...requirement }: PropsWithChildren<RightsRequirement>) {
  const { currentUser } = useUserDetails();
  return !requirement.rights?.length || checkUserRights(requirement, currentUser?.userRights) ? children : null;
}
