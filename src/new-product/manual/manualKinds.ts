import type { Kinds } from '../frame/kinds';

export const manualKinds: Kinds = {};
