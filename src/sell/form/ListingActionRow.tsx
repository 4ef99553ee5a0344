import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { Control, Layout, Space } from '@/ui/tokens';

export type PendingAction = 'submit' | 'draft';

const HALF = { flexGrow: 1, flexBasis: 0, paddingHorizontal: Space.sm, paddingVertical: Space.xs };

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
  const submitShare =
    isSubmitting && ({ flexBasis: 'auto', flexGrow: 0, minWidth: '50%', maxWidth: '70%' } as const);

  return (
    <View style={[Layout.row2, { gap: Space.md, minHeight: Control.lg }]}>
      {barAction ? (
        <Button
          {...barAction}
          variant="secondary"
          size="compact"
          loading={pending === 'draft'}
          disabled={isSubmitting}
          style={HALF}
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
        style={barAction ? [HALF, submitShare] : { paddingHorizontal: 40 }}
      />
    </View>
  );
}
