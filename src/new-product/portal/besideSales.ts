import type { SavedSale } from '../sale/saved';

/**
 * The place of the unfinished sale, for a screen that sells nothing. A sale that waits there is offered once, and never
 * changed or taken away; where none waits, the screen keeps its own record.
 */
export function besideSales(saved: SavedSale): SavedSale {
  let isFirst = true;
  let isOfSale = false;
  return {
    ...saved,
    take(host) {
      const found = saved.take(host);
      isOfSale = !!(found?.selectedProduct || found?.selectedType);
      const offered = isFirst || !isOfSale ? found : undefined;
      isFirst = false;
      return offered;
    },
    save: (host, sale) => {
      if (!isOfSale) saved.save(host, sale);
    },
    remove: (host) => {
      if (!isOfSale) saved.remove(host);
    },
  };
}
