import type { InsurerProduct } from '../insurerProduct';
import { omniasigSafeTravel } from './omniasigSafeTravel';

export const travelProducts: InsurerProduct[] = [omniasigSafeTravel];
