import { useEffect, useEffectEvent, useState } from 'react';
import { View } from 'react-native';

import { profileName, type ProfileRef } from '@/data/format';
import { usePicking } from '@/data/media/usePicking';
import { Avatar } from '@/ui/controls/Avatar';
import { Button } from '@/ui/controls/Button';
import { RatingInput } from '@/ui/controls/RatingStars';
import { Text } from '@/ui/controls/Text';
import { ServerError } from '@/ui/fields/ServerError';
import { TextField } from '@/ui/fields/TextField';
import { useTranslate } from '@/ui/i18n';
import { useDiscardGuard } from '@/ui/overlays/useDiscardGuard';
import { Skeleton, SkeletonGroup } from '@/ui/states/Skeleton';
import { Layout, Space } from '@/ui/tokens';

import type { TradeRole } from '../../handoffs/transaction-state';
import type { ReviewDraft, SaleDetail } from '../data/rating';
import { isAutomatic, type SaleReview } from '../review';
import { FormPart } from './FormPart';
import { storedPhotos } from './review-photos';
import { ReviewPhotoField } from './ReviewPhotoField';
import { ReviewTagField } from './ReviewTagField';
import { useSaveRating, type Rating } from './useSaveRating';

const AVATAR_SIZE = 64;
const BODY_MAX = 1000;
const NOTHING: Required<Rating> = { rating: 0, body: '', photos: [], tagIds: [] };

const ratingOf = (draft: ReviewDraft): Required<Rating> => ({
  rating: draft.rating,
  body: draft.body ?? '',
  photos: storedPhotos(draft),
  tagIds: draft.listing_review_tags.map((tag) => tag.tag_id),
});

/** To compare what is written with what is stored. A new photo has no path yet. */
const contentOf = ({ rating, body, photos, tagIds }: Required<Rating>) =>
  JSON.stringify([
    rating,
    body.trim(),
    photos.map((photo) => photo.storagePath),
    [...tagIds].sort(),
  ]);

type ReviewFormProps = {
  sale: SaleDetail;
  myReview: SaleReview | null;
  /** What the form starts from: the written review that is being edited, if any. */
  draft: ReviewDraft | null;
  /** Something was changed. */
  onBegin: () => void;
  reviewedRole: TradeRole;
  reviewTarget: ProfileRef;
  /** Answers whether the screen is leaving. */
  onSaved: () => boolean;
};

export function ReviewForm({
  sale,
  myReview,
  draft,
  onBegin,
  reviewedRole,
  reviewTarget,
  onSaved,
}: ReviewFormProps) {
  const { translate } = useTranslate();
  const stored = draft ? ratingOf(draft) : NOTHING;
  const [rating, setRating] = useState(stored.rating);
  const [body, setBody] = useState(stored.body);
  const [photos, setPhotos] = useState(stored.photos);
  const [tagIds, setTagIds] = useState(stored.tagIds);
  const written = { rating, body, photos, tagIds };
  const isStored = contentOf(written) === contentOf(stored);
  const { save, isBusy, message } = useSaveRating(sale.id, onSaved, isStored);
  const picking = usePicking(() => save(written));
  useDiscardGuard(picking.isAwaited, picking.withdraw);
  const name = profileName(reviewTarget);

  const hasBegun = !isStored || picking.isPicking;
  const begin = useEffectEvent(onBegin);
  useEffect(() => {
    if (hasBegun) begin();
  }, [hasBegun]);

  return (
    <View style={{ gap: Space.xl }}>
      <View style={Layout.row3}>
        <Avatar size={AVATAR_SIZE} serif name={name} avatarUrl={reviewTarget.avatar_url} />
        <View style={Layout.textColumnLoose}>
          <Text role="heading" rung="title" serif>
            {name}
          </Text>
          {sale.listings?.title ? (
            <Text rung="bodySmall" weight="plain" color="textSecondary" numberOfLines={2}>
              {sale.listings.title}
            </Text>
          ) : null}
        </View>
      </View>
      {myReview && isAutomatic(myReview) && (
        <Text rung="bodySmall" weight="plain" color="textSecondary" leading={1.4}>
          {translate('reviews.autoMineHint')}
        </Text>
      )}
      <FormPart label={translate('reviews.rating')}>
        <RatingInput value={rating} onChange={setRating} />
      </FormPart>
      <TextField
        label={translate('reviews.body')}
        placeholder={translate('reviews.bodyPlaceholder')}
        hint={translate('reviews.bodyHint')}
        multiline
        numberOfLines={5}
        maxLength={BODY_MAX}
        value={body}
        onChangeText={setBody}
      />
      <ReviewPhotoField photos={photos} onChange={setPhotos} picking={picking} />
      <ReviewTagField reviewedRole={reviewedRole} value={tagIds} onChange={setTagIds} />
      <ServerError message={message} />
      <Button
        title={translate(draft ? 'reviews.update' : 'reviews.submit')}
        disabled={rating === 0}
        loading={isBusy || picking.isAwaited}
        onPress={() => void picking.save()}
      />
    </View>
  );
}

export function ReviewFormSkeleton() {
  return (
    <SkeletonGroup style={{ gap: Space.xl }}>
      <View style={Layout.row3}>
        <Skeleton width={AVATAR_SIZE} height={AVATAR_SIZE} radius="pill" />
        <View style={{ flex: 1, gap: Space.sm }}>
          <Skeleton width="50%" height={18} radius="pill" />
          <Skeleton width="75%" height={12} radius="pill" />
        </View>
      </View>
      <View style={{ gap: Space.md }}>
        <Skeleton width={84} height={12} radius="pill" />
        <Skeleton width={232} height={40} />
      </View>
      <View style={{ gap: Space.md }}>
        <Skeleton width={84} height={12} radius="pill" />
        <Skeleton height={188} />
      </View>
    </SkeletonGroup>
  );
}
