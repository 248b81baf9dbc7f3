import type { Kinds } from '../frame/kinds';
import { NewProductClientElement } from './NewProductClientElement';
import { NewProductCompanyRepsElement } from './NewProductCompanyRepsElement';
import { NewProductDocumentsElement } from './NewProductDocumentsElement';

export const clientKinds: Kinds = {
  client: NewProductClientElement,
  'company-reps': NewProductCompanyRepsElement,
  documents: NewProductDocumentsElement,
};
