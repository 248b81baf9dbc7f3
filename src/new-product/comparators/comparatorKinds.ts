import type { Kinds } from '../frame/kinds';

export const comparatorKinds: Kinds = {};
