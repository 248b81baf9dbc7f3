import type { InsurerProduct } from '../insurerProduct';
import { caminulMeu } from './caminulMeu';

export const houseProducts: InsurerProduct[] = [caminulMeu];
