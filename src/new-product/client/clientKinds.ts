import type { Kinds } from '../frame/kinds';
import { NewProductClientElement } from './NewProductClientElement';
import { NewProductCompanyRepsElement } from './NewProductCompanyRepsElement';

export const clientKinds: Kinds = {
  client: NewProductClientElement,
  'company-reps': NewProductCompanyRepsElement,
};
