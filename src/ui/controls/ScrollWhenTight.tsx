import type { ReactNode } from 'react';
import { ScrollView } from 'react-native';

import { useTheme } from '../theme';

type ScrollWhenTightProps = {
  /** Its content ends in a line, which then also shows while some of it is scrolled away. */
  hasLastLine?: boolean;
  children: ReactNode;
};

/** As high as its content, until what stands beside it in a column needs the room: then it scrolls. */
export function ScrollWhenTight({ hasLastLine = false, children }: ScrollWhenTightProps) {
  const { border } = useTheme();
  return (
    <ScrollView
      alwaysBounceVertical={false}
      keyboardShouldPersistTaps="handled"
      style={[
        { flexGrow: 0, flexShrink: 1 },
        hasLastLine && { borderBottomWidth: 1, borderColor: border },
      ]}
      contentContainerStyle={hasLastLine && { marginBottom: -1 }}
    >
      {children}
    </ScrollView>
  );
}
