import type { Kinds } from '../frame/kinds';

export const portalKinds: Kinds = {};
