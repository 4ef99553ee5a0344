import { Children, type ReactNode } from 'react';
import { View } from 'react-native';

/** Square cells, three to a row, that fill the width whatever borders and scroll bars take of it. */
export function TileGrid({ gap, children }: { gap: number; children: ReactNode }) {
  return (
    <View style={{ flexDirection: 'row', flexWrap: 'wrap', margin: -gap / 2 }}>
      {Children.map(
        children,
        (tile) =>
          tile && <View style={{ width: '33.33%', aspectRatio: 1, padding: gap / 2 }}>{tile}</View>,
      )}
    </View>
  );
}
