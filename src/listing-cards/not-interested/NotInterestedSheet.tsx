import { useState } from 'react';

import { Button } from '@/ui/controls/Button';
import { Text } from '@/ui/controls/Text';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { Control } from '@/ui/tokens';

import {
  useMarkNotInterested,
  useUndoNotInterested,
  type NotInterestedTarget,
} from './not-interested';

export type NotInterestedSheetProps = { target: NotInterestedTarget | null; onClose: () => void };

/** Asks whether to hide a listing, then offers to take it back. */
export function NotInterestedSheet({ target, onClose }: NotInterestedSheetProps) {
  const { translate } = useTranslate();
  const mark = useMarkNotInterested();
  const undo = useUndoNotInterested();
  // The texts stay while the sheet slides out.
  const [shown, setShown] = useState({ target, isHidden: false });
  if (target && target !== shown.target) setShown({ target, isHidden: false });

  function close() {
    mark.reset();
    undo.reset();
    onClose();
  }

  function hide() {
    if (!target) return;
    mark.mutate(target.id, {
      onSuccess: () => setShown({ target, isHidden: true }),
      onError: close,
    });
  }

  const { isHidden } = shown;
  const seller = shown.target?.sellerName || translate('recommendations.notInterested.thisSeller');
  return (
    <Sheet
      visible={target !== null}
      onClose={close}
      anchor="adaptive"
      scrollable
      title={translate(`recommendations.notInterested.${isHidden ? 'doneTitle' : 'title'}`)}
    >
      {isHidden ? (
        <>
          <Button
            title={translate('recommendations.notInterested.undo')}
            variant="secondary"
            icon="arrow-undo-outline"
            loading={undo.isPending}
            onPress={() => target && undo.mutate(target.id, { onSettled: close })}
          />
          {/* Lies where the other button was, so the second half of a double tap undoes nothing. */}
          <Text
            color="textSecondary"
            leading={1.4}
            style={{ minHeight: Control.lg, textAlign: 'center' }}
          >
            {translate('recommendations.notInterested.doneBody')}
          </Text>
        </>
      ) : (
        <>
          <Text color="textSecondary" leading={1.4}>
            {translate('recommendations.notInterested.body', { seller })}
          </Text>
          <Button
            title={translate('recommendations.notInterested.confirm')}
            variant="danger"
            icon="eye-off-outline"
            loading={mark.isPending}
            onPress={hide}
          />
        </>
      )}
    </Sheet>
  );
}
