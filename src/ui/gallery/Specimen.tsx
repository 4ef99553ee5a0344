import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Text } from '../controls/Text';
import { Layout, Space } from '../tokens';

type SpecimenProps = { title: string; children: ReactNode; stacked?: boolean };

/** A named group of examples: in a row that wraps, or one below the other. */
export function Specimen({ title, children, stacked = false }: SpecimenProps) {
  return (
    <View style={{ gap: Space.sm }}>
      <Text rung="caption" color="textSecondary">
        {title}
      </Text>
      <View style={stacked ? { gap: Space.md } : [Layout.wrap2, { alignItems: 'center' }]}>
        {children}
      </View>
    </View>
  );
}
