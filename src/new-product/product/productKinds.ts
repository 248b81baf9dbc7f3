import type { Kinds } from '../frame/kinds';

export const productKinds: Kinds = {};
