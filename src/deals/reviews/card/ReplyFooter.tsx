import { useState } from 'react';
import { View } from 'react-native';

import { Button } from '@/ui/controls/Button';
import { Divider } from '@/ui/controls/Divider';
import { Pressable } from '@/ui/controls/Pressable';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { Control, Layout, Radius, Space } from '@/ui/tokens';
import { useAsOfNow } from '@/ui/useAsOfNow';
import { useFailure } from '@/ui/useFailure';
import { useOneAtATime } from '@/ui/useOneAtATime';

import { useReplyToReview } from '../data/writes';
import { replyErrorKey } from '../errors';
import type { Review } from '../review';
import { canReplyToReview, REPLY_BODY_MAX } from '../windows';

/** Where the person who was rated posts a public reply, or changes it while that is allowed. */
export function ReplyFooter({ review }: { review: Review }) {
  const { translate } = useTranslate();
  const [isWriting, setIsWriting] = useState(false);
  const canReply = useAsOfNow(() => canReplyToReview(review));
  if (!isWriting && !canReply) return null;

  return (
    <>
      <Divider />
      {isWriting ? (
        <ReplyComposer review={review} onClose={() => setIsWriting(false)} />
      ) : (
        <Pressable
          accessibilityRole="button"
          onPress={() => setIsWriting(true)}
          style={{
            alignSelf: 'flex-end',
            justifyContent: 'center',
            minHeight: Control.md,
            paddingHorizontal: Space.lg,
            borderRadius: Radius.md,
            outlineOffset: -2,
          }}
        >
          <Text rung="labelStrong" color="accentOnChrome" scale="chrome">
            {translate(review.reply_body ? 'reviews.reply.edit' : 'reviews.reply.action')}
          </Text>
        </Pressable>
      )}
    </>
  );
}

function ReplyComposer({ review, onClose }: { review: Review; onClose: () => void }) {
  const { translate } = useTranslate();
  const reply = useReplyToReview();
  const [text, setText] = useState(review.reply_body ?? '');
  const body = text.trim();
  const oneAtATime = useOneAtATime();
  const { message, attempt } = useFailure({ hasArrived: review.reply_body === body });

  async function post() {
    const note = { reviewId: review.review_id, body };
    if (await attempt(() => reply.mutateAsync(note), replyErrorKey)) onClose();
  }

  return (
    <View style={{ gap: Space.md, padding: Space.lg }}>
      <TextField
        label={translate('reviews.reply.label')}
        placeholder={translate('reviews.reply.placeholder')}
        autoFocus
        multiline
        numberOfLines={4}
        maxLength={REPLY_BODY_MAX}
        value={text}
        onChangeText={setText}
      />
      <ServerError message={message} />
      <View style={[Layout.row2, { justifyContent: 'flex-end' }]}>
        <Button
          title={translate('common.cancel')}
          variant="secondary"
          size="sm"
          onPress={onClose}
        />
        <Button
          title={translate('reviews.reply.submit')}
          size="sm"
          disabled={!body}
          loading={reply.isPending}
          onPress={() => oneAtATime(post)}
        />
      </View>
    </View>
  );
}
