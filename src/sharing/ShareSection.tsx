import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Rail } from '@/ui/controls/Rail';
import { Text } from '@/ui/controls/Text';
import { Space } from '@/ui/tokens';

import { useTargetOutset } from './ShareAction';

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

/** A row of targets from edge to edge of the sheet, with room for the browser's focus rings. */
export function ShareRail({ children }: { children: ReactNode }) {
  const paddingHorizontal = Space.lg - useTargetOutset();
  return (
    <Rail
      style={{ marginVertical: -Space.xs, marginHorizontal: -Space.lg }}
      contentContainerStyle={{ paddingVertical: Space.xs, paddingHorizontal }}
    >
      {children}
    </Rail>
  );
}
