import type { Kinds } from '../frame/kinds';

export const houseKinds: Kinds = {};
