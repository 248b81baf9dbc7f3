import type { InsurerProduct } from '../insurerProduct';
import { omniasigLiability } from './omniasigLiability';

export const malpraxisProducts: InsurerProduct[] = [...omniasigLiability];
