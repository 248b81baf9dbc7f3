import type { InsurerProduct } from '../insurerProduct';
import { abcMalpraxis } from './abcMalpraxis';
import { asiromMalpraxis } from './asiromMalpraxis';
import { omniasigLiability } from './omniasigLiability';
import { signalIdunaMalpraxis } from './signalIdunaMalpraxis';
import { uniqaMalpraxis } from './uniqaMalpraxis';

export const malpraxisProducts: InsurerProduct[] = [
  signalIdunaMalpraxis,
  asiromMalpraxis,
  ...omniasigLiability,
  uniqaMalpraxis,
  abcMalpraxis,
];
