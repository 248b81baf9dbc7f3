import type { AnyForm } from './form/rows';

/** All that the app knows of one insurer product. */
export interface InsurerProduct {
  /** The insurer's product, not the catalogue's. */
  id: number;
  name: string;
  form: AnyForm;
}
