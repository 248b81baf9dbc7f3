import type { Kinds } from '../frame/kinds';
import { NewProductCompanyRepsElement } from './NewProductCompanyRepsElement';

export const clientKinds: Kinds = {
  'company-reps': NewProductCompanyRepsElement,
};
