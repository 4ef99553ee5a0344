import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Rail } from '@/ui/controls/Rail';
import { Text } from '@/ui/controls/Text';
import { Space } from '@/ui/tokens';

export function ShareSection({ title, children }: { title: string; children: ReactNode }) {
  return (
    <View style={{ gap: Space.sm }}>
      <Text
        accessibilityRole="header"
        rung="captionStrong"
        color="textSecondary"
        scale="chrome"
        style={{ letterSpacing: 0.6 }}
      >
        {title}
      </Text>
      {children}
    </View>
  );
}

/** A row of targets, with room for the browser's focus rings. */
export function ShareRail({ children }: { children: ReactNode }) {
  return (
    <Rail style={{ margin: -Space.xs }} contentContainerStyle={{ padding: Space.xs }}>
      {children}
    </Rail>
  );
}
