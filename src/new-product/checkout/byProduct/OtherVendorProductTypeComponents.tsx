/** What only some product lines ask for before they are issued. */
export const OtherVendorProductTypeComponents = () => null;
