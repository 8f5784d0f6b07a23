import { StyleSheet, View } from 'react-native';
import { entriesOf } from '@/core/general';
import type { AirspaceAuthorisation } from '../../types';
import { Card, Entry, Label, Row, Value } from './Card';

/** The grid cells of an authorisation. A cell's own ceiling is struck through if another height was authorised. */
export const AirspaceAuthorisationGrid = ({ authorisation }: { authorisation: AirspaceAuthorisation }) => {
  const cells = entriesOf(authorisation.activeGridCellList);
  const authorised = authorisation.maximumHeight ?? 0;
  if (cells.length === 0) return null;
  return (
    <Card title="Grid Cell Definition (GCD)">
      {cells.map(({ cellId, ceiling }, index) => {
        const own = ceiling?.value ?? 0;
        return (
          <Entry key={`${index} ${cellId}`} index={index}>
            <View>
              <Label>Cell ID</Label>
              <Value>{cellId}</Value>
            </View>
            <Row label="Max Height">
              <View style={styles.heights}>
                <Value isStruck={own !== authorised}>{`${own}ft AGL`}</Value>
                {own !== authorised && <Value>{`${authorised}ft AGL`}</Value>}
              </View>
            </Row>
          </Entry>
        );
      })}
    </Card>
  );
};

const styles = StyleSheet.create({
  heights: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between' },
});
