import type { SelectOption } from '@/components/inputs/options';
import { isRegistered, isSmall, isUnregistered } from './vehicle';

/** Restricts which vehicles can be insured. The user can still save other vehicles. */
export interface VehicleLimits {
  onlyRegisteredVehicles?: boolean;
  onlySmallVehicles?: boolean;
  allowUnregistered?: boolean;
  unregisteredMessage?: string;
  smallVehiclesMessage?: string;
}

type Options = SelectOption<number>[];

export function registrationOptions(
  types: Options,
  { onlyRegisteredVehicles }: VehicleLimits,
  mayUnregister: boolean,
): Options {
  const disabledReasonOf = (id: number) => {
    if (onlyRegisteredVehicles) return !isRegistered(id) && 'Nu puteți folosi această opțiune.';
    return !mayUnregister && isUnregistered(id) && 'Nu aveți drepturi pentru a folosi această opțiune.';
  };
  return types.map((type) => {
    const description = disabledReasonOf(type.value);
    return description ? { ...type, disabled: true, description } : type;
  });
}

export const categoryOptions = (categories: Options, { onlySmallVehicles }: VehicleLimits): Options =>
  onlySmallVehicles
    ? categories.map((category) => ({
        ...category,
        disabled: !isSmall(category.value),
        description: 'Nu puteți folosi această opțiune',
      }))
    : categories;

export const registrationNotice = (
  registrationTypeId: unknown,
  { allowUnregistered = true, unregisteredMessage }: VehicleLimits,
): string | undefined =>
  !allowUnregistered && isUnregistered(registrationTypeId)
    ? (unregisteredMessage ?? 'Nu puteți emite cu această stare de înmatriculare.')
    : undefined;

export const categoryNotice = (
  vehicleCategoryId: unknown,
  { onlySmallVehicles, smallVehiclesMessage }: VehicleLimits,
): string | undefined =>
  onlySmallVehicles && vehicleCategoryId && !isSmall(vehicleCategoryId)
    ? (smallVehiclesMessage ?? 'Nu puteți emite cu această categorie.')
    : undefined;
