import type { useForm } from 'react-hook-form';
import type { VendorEntry } from '@/api/records/products';
import type { Platform } from '@/api/records/search';
import type { UserEntry } from '@/api/records/users';
import { userService } from '@/api/services/user';
import { vendorService } from '@/api/services/vendor';
import type { InfiniteSelectConfig } from '@/components/inputs/infiniteEntries';
import { userConfigInfiniteSelect, vendorConfigInfiniteSelect } from '@/components/inputs/infiniteSelectConfigs';
import { KsDateTimeRangePicker } from '@/components/inputs/KsDateTimeRangePicker';
import { KsFormInfiniteSelectInput } from '@/components/inputs/KsFormInfiniteSelectInput';
import { KsFormSelectInput } from '@/components/inputs/KsFormSelectInput';
import { KsActivityIndicator } from '@/components/KsActivityIndicator';
import { useBrokerConfig } from '@/session/brokerConfig';
import { cashingGroups, productCategories, type TopCashingFilterValues } from './cashingFilters';

interface Props {
  form: ReturnType<typeof useForm<TopCashingFilterValues>>;
  platform: Platform;
}

const insurers = (platform: Platform): InfiniteSelectConfig<VendorEntry> => ({
  ...vendorConfigInfiniteSelect(platform, vendorService),
  queryFn: platform === 'BO' ? vendorService.searchVendorsBO : vendorService.searchVendorsFO,
  itemLabel: { key: 'commercialName' },
});

export function TopCashingFilters({ form: { control, getValues, setValue }, platform }: Props) {
  const config = useBrokerConfig();
  const types = config.allProductTypes.map(({ id, name }) => ({ value: id, label: name }));
  const classes = config.insuranceClassesSelectValues;
  if (config.isLoadingAllProductTypes || config.isLoadingInsuranceClasses) return <KsActivityIndicator size="large" />;
  return (
    <>
      <KsDateTimeRangePicker
        rangeProps={getValues('dateInterval')}
        onChangeProps={(range) => setValue('dateInterval', range)}
      />
      {platform === 'BO' && (
        <KsFormInfiniteSelectInput<TopCashingFilterValues, UserEntry>
          {...userConfigInfiniteSelect({ platform, userService })}
          control={control}
          name="assistant"
          label="Structura"
        />
      )}
      <KsFormSelectInput control={control} name="productType" label="Tip Produs" items={types} clearable />
      <KsFormSelectInput
        control={control}
        name="productInsuranceClass"
        label="Clasa de Asigurare"
        items={classes}
        clearable
      />
      <KsFormSelectInput control={control} name="groupCashing" label="Grup Incasare" items={cashingGroups} clearable />
      <KsFormSelectInput
        control={control}
        name="productSubType"
        label="Categorie Produs"
        items={productCategories}
        clearable
      />
      <KsFormInfiniteSelectInput<TopCashingFilterValues, VendorEntry>
        {...insurers(platform)}
        control={control}
        name="vendorName"
      />
    </>
  );
}
