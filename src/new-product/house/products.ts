import type { InsurerProduct } from '../insurerProduct';
import { abcHouse } from './abcHouse';
import { caminulMeu } from './caminulMeu';

export const houseProducts: InsurerProduct[] = [caminulMeu, abcHouse];
