import { useQuery } from '@tanstack/react-query';
import type { VendorProductType } from '@/api/records/products';
import { productService } from '@/api/services/product';
import { useSale } from '../frame/selling';
import { VENDOR_PRODUCT_TYPE_MAP } from '../sale/lines';

/** The catalogue's type of what is sold: that of the product line, or the one chosen for a policy entered by hand. */
export function useSoldProductType(asked = true) {
  const { platform, slug, isAuto, chosen } = useSale(({ platform, sale }) => ({
    platform,
    slug: sale.selectedProduct,
    isAuto: sale.selectedType === 'auto',
    chosen: sale.state.manual?.selectedProductTypeId,
  }));
  const type = VENDOR_PRODUCT_TYPE_MAP[slug ?? ''];
  const { data, isFetching, isFetched } = useQuery({
    queryKey: ['product-type-by-vendor-product', type],
    queryFn: () =>
      platform === 'FO'
        ? productService.getProductTypeByVendorProductTypeFO(type as VendorProductType)
        : productService.getProductTypeByVendorProductTypeBO(type as VendorProductType),
    enabled: asked && isAuto && !!type,
    refetchOnMount: false,
  });
  // Asking again after a failure takes no half-filled form away.
  return { productTypeId: isAuto ? data?.id : chosen, isLoading: isFetching && !isFetched };
}
