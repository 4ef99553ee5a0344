import { Text } from '@/ui/controls/Text';

const UNSEEN = {
  position: 'absolute',
  width: 1,
  height: 1,
  overflow: 'hidden',
  opacity: 0,
  userSelect: 'none',
} as const;

/** Browsers ignore a label on a text without a role: they read this one out before it. */
export const UnseenWriter = ({ writer }: { writer: string }) =>
  process.env.EXPO_OS === 'web' && <Text style={UNSEEN}>{writer}</Text>;
