import type { HttpError } from '@/api/client';
import type { VehicleResponse } from '@/api/records/goods';
import { vehicleService } from '@/api/services/vehicle';
import { readsOf } from '@/clients/finder/finderReads';
import { showAlert } from '@/platform/alert';
import type { Lookups } from '../sale/assistant';
import type { Sale } from '../sale/sale';

const noneWhenMissing = (error: HttpError): VehicleResponse[] => {
  if (error.response?.status === 404) return [];
  throw error;
};

/** Asks the backend what an assistant has of a sale's persons and vehicle. */
export const lookupsFor = (sale: Sale): Lookups => ({
  person: readsOf(() => sale.context().platform).own,
  vehicles: (vin, assistantId) => {
    const read = sale.context().platform === 'FO' ? vehicleService.getVehicleByVinFO : vehicleService.getVehicleByVinBO;
    return read(vin, assistantId).catch(noneWhenMissing);
  },
  failed: (_, again) =>
    showAlert('Ne pare rău!', 'Nu am putut verifica dacă asistentul ales are deja acest client.', [
      { text: 'Renunță', style: 'cancel' },
      { text: 'Încearcă din nou', onPress: again },
    ]),
});
