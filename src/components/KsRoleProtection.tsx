import type { PropsWithChildren } from 'react';
import { useUserDetails } from '@/session/user';

export type RightsRequirement = {
  rights?: string[];
  /** "allow" grants; anything else refuses whoever holds one of the rights. */
  type: string;
  /** Whether all rights are needed ("AND") or one is enough. */
  constraint?: string;
};

export function checkUserRights(
  { rights = [], type, constraint = 'AND' }: RightsRequirement,
  userRights: string[] = [],
): boolean {
  const holds = (right: string) => userRights.includes(right);
  if (type !== 'allow') return !rights.some(holds);
  return constraint === 'AND' ? rights.every(holds) : rights.some(holds);
}

/** Shows its content to those who hold the rights, and nothing to the others. */
export function KsRoleProtection({ children, ...requirement }: PropsWithChildren<RightsRequirement>) {
  const { currentUser } = useUserDetails();
  return !requirement.rights?.length || checkUserRights(requirement, currentUser?.userRights) ? children : null;
}
