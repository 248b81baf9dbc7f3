import type { Kinds } from '../frame/kinds';
import { NewProductPortalVendorPicker } from './NewProductPortalVendorPicker';

export const portalKinds: Kinds = { 'portal-vendor-picker': NewProductPortalVendorPicker };
