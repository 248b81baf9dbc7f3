import { Grid } from '@/components/Grid';
import { FieldCell } from '@/components/inputs/FieldCell';
import { KsTextInput } from '@/components/inputs/KsTextInput';
import { KsAlert } from '@/components/KsAlert';
import { shownFields } from './kinds';

/** What is known of a good, to read. */
export const GoodFields = ({ record, fields }: { record: object; fields: Parameters<typeof shownFields>[1] }) => (
  <Grid>
    {shownFields(record, fields).map(({ label, value }) => (
      <FieldCell key={label} xs={2}>
        <KsTextInput label={label} value={value} disabled />
      </FieldCell>
    ))}
  </Grid>
);

/** In place of a fleet's vehicles. */
export const NoVehicles = () => (
  <KsAlert color="orange" icon="information-outline" title="Atentie" message="Nu a fost gasit niciun vehicul!" />
);
