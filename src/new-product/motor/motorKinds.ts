import type { Kinds } from '../frame/kinds';

export const motorKinds: Kinds = {};
