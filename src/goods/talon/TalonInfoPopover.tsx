import { StyleSheet, View } from 'react-native';
import { Col, Grid } from '@/components/Grid';
import { KsText } from '@/components/KsText';
import { space } from '@/theme/space';
import { lightTheme } from '@/theme/themes';
import {
  type CertificateRow,
  FIRST_SECTION_EXAMPLE,
  highlightOf,
  SECOND_SECTION_EXAMPLE,
  THIRD_SECTION_EXAMPLE,
} from './certificate';

/** Shows a sample vehicle registration certificate, with a frame around the value whose code is `characteristic`. */
export const TalonInfoPopover = ({ characteristic }: { characteristic: string }) => (
  <View style={styles.pages}>
    <PageTalonTable tableData={FIRST_SECTION_EXAMPLE} characteristic={characteristic} backgroundColor="#eeeeff" />
    <Grid>
      {[SECOND_SECTION_EXAMPLE, THIRD_SECTION_EXAMPLE].map((section) => (
        <Col key={section[0].characteristics[0].value} xs={2}>
          <PageTalonTable tableData={section} characteristic={characteristic} backgroundColor="#fffdbf" />
        </Col>
      ))}
    </Grid>
  </View>
);

type TableProps = { tableData: CertificateRow[]; characteristic: string; backgroundColor: string };

const PageTalonTable = ({ tableData, characteristic, backgroundColor }: TableProps) => (
  <View style={[styles.page, { backgroundColor }]}>
    {tableData.map((row) => (
      <TalonInfoRow key={row.characteristics[0].value} data={row} highlight={characteristic} />
    ))}
  </View>
);

function TalonInfoRow({ data, highlight }: { data: CertificateRow; highlight: string }) {
  const label = highlightOf(data, highlight);
  return (
    <View style={styles.row} accessible aria-label={label}>
      <View style={styles.codes}>
        {data.characteristics.map(({ value }) => (
          <KsText key={value} variant="labelSmall" fw="bold" style={styles.print}>
            {value}
          </KsText>
        ))}
      </View>
      <View style={[styles.value, !!label && styles.framed]}>
        <KsText variant="labelSmall" style={styles.print}>
          {data.value}
        </KsText>
      </View>
    </View>
  );
}

/** The certificate has the same colors in the app's light and dark themes. */
const { lightGray, red, onBackground } = lightTheme.colors;

const styles = StyleSheet.create({
  pages: { gap: space.section },
  page: { gap: space.tight },
  row: { flexDirection: 'row', borderWidth: StyleSheet.hairlineWidth, borderColor: lightGray },
  codes: {
    flexDirection: 'row',
    gap: space.tight,
    minWidth: 60,
    padding: space.hair,
    borderRightWidth: StyleSheet.hairlineWidth,
    borderColor: lightGray,
  },
  value: { flex: 1, padding: space.hair, borderWidth: 1, borderColor: 'transparent' },
  framed: { borderColor: red },
  print: { color: onBackground },
});
