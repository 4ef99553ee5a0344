import { Text } from '@/ui/controls/Text';
import type { Status } from '@/ui/usePassingStatus';

/** Holds its line while there is nothing to say, so that the sheet keeps its height. */
export function StatusLine({ status }: { status: Status | null }) {
  return (
    <Text
      aria-live="polite"
      rung="label"
      weight="medium"
      color={status?.failed ? 'danger' : 'textSecondary'}
      scale="chrome"
      leading={1.4}
      testID="share-status"
      style={{ textAlign: 'center' }}
    >
      {status?.text ?? '\u00A0'}
    </Text>
  );
}
