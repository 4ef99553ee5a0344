import type { ReactNode } from 'react';
import { View } from 'react-native';

import { Text } from '@/ui/controls/Text';
import { Space } from '@/ui/tokens';

/** The small line under a message. */
export function ChatCardMeta({ label }: { label: string }) {
  return (
    <Text rung="micro" weight="plain" color="textSecondary" numberOfLines={1}>
      {label}
    </Text>
  );
}

type ChatCardRowProps = { mine: boolean; timestamp?: string | null; children: ReactNode };

/** Puts a card on its sender's side, with the time under it. */
export function ChatCardRow({ mine, timestamp, children }: ChatCardRowProps) {
  return (
    <View style={{ width: '100%', gap: Space.xs, alignItems: mine ? 'flex-end' : 'flex-start' }}>
      {children}
      {timestamp ? <ChatCardMeta label={timestamp} /> : null}
    </View>
  );
}
