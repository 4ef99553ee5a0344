import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { ServerError } from '@/ui/fields/ServerError';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { Sheet } from '@/ui/overlays/Sheet';
import { Space } from '@/ui/tokens';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useAddReviewFollowup } from '../data/writes';
import { followupErrorKey } from '../errors';
import type { Review } from '../review';
import { FOLLOWUP_BODY_MAX } from '../windows';

type FollowupSheetProps = { visible: boolean; onClose: () => void; review: Review };

/** Where the author of a review adds to it later. What is typed outlasts closing the sheet. */
export function FollowupSheet({ visible, onClose, review }: FollowupSheetProps) {
  const { translate } = useTranslate();
  const followup = useAddReviewFollowup();
  const [text, setText] = useState(review.followup_body ?? '');
  const body = text.trim();
  const oneAtATime = useOneAtATime();
  const { message, attempt } = useFailure({
    hasArrived: review.followup_body === body,
    isHidden: !visible,
  });

  async function post() {
    const note = { reviewId: review.review_id, body };
    if (await attempt(() => followup.mutateAsync(note), followupErrorKey)) onClose();
  }

  return (
    <Sheet
      visible={visible}
      onClose={onClose}
      title={translate('reviews.followup.title')}
      avoidKeyboard
      scrollable
      anchor="adaptive"
    >
      <View style={{ gap: Space.lg }}>
        <TextField
          label={translate('reviews.followup.label')}
          placeholder={translate('reviews.followup.placeholder')}
          multiline
          numberOfLines={4}
          maxLength={FOLLOWUP_BODY_MAX}
          value={text}
          onChangeText={setText}
        />
        <ServerError message={message} />
        <Button
          title={translate('reviews.followup.submit')}
          disabled={!body}
          loading={followup.isPending}
          onPress={() => oneAtATime(post)}
        />
      </View>
    </Sheet>
  );
}
