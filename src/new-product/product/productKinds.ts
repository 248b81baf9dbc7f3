import type { Kinds } from '../frame/kinds';
import { NewProductPolicyPartiesV2Element } from './NewProductPolicyPartiesV2Element';

export const productKinds: Kinds = {
  'policy-parties-v2': NewProductPolicyPartiesV2Element,
};
