import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { Layout, Space } from '@/ui/tokens';

export type PendingAction = 'submit' | 'draft';

type ListingActionRowProps = {
  pending?: PendingAction;
  barAction?: { title: string; onPress: () => void };
  /** Stands where there is no bar action. */
  note?: string;
  submitTitle: string;
  onSubmit: () => void;
};

export function ListingActionRow({
  pending,
  barAction,
  note,
  submitTitle,
  onSubmit,
}: ListingActionRowProps) {
  const isSubmitting = pending === 'submit';
  // What the submit button says of the uploads needs more than its half.
  const share = isSubmitting ? { flexGrow: 1 } : { flex: 1 };

  return (
    <View style={[Layout.row2, { gap: Space.md }]}>
      {barAction ? (
        <Button
          {...barAction}
          variant="secondary"
          size="compact"
          loading={pending === 'draft'}
          disabled={isSubmitting}
          style={[share, { paddingHorizontal: Space.sm }]}
        />
      ) : (
        <Text rung="label" color="textSecondary" scale="chrome" style={{ flex: 1 }}>
          {note}
        </Text>
      )}
      <Button
        testID="listing-submit"
        title={submitTitle}
        size={barAction ? 'compact' : 'md'}
        loading={isSubmitting}
        keepsTitle
        disabled={pending === 'draft'}
        onPress={onSubmit}
        style={barAction ? [share, { paddingHorizontal: Space.sm }] : { paddingHorizontal: 40 }}
      />
    </View>
  );
}
