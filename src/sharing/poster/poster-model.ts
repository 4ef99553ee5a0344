import { publicPhotoUrl } from '@/data/backend';
import { formatPrice, formatShortDate } from '@/data/format';
import type { Language, Translate } from '@/ui/i18n';

import { listingUrl } from '../links';
import type { PosterDetails } from '../share-subject';

const MAX_TITLE_LENGTH = 120;

type PosterInput = PosterDetails & { id: string; title: string; priceMxn: number };

function posterTitle(title: string) {
  const letters = [...title.replace(/\s+/g, ' ').trim()];
  const kept = letters.slice(0, MAX_TITLE_LENGTH).join('');
  return letters.length > MAX_TITLE_LENGTH ? `${kept.trimEnd()}…` : kept;
}

/** Everything that the share card shows, in words and addresses. */
export function posterModel(input: PosterInput, translate: Translate, language: Language) {
  const { priceMxn, originalPriceMxn, condition, photoPath, avatarPath } = input;
  const isReduced = originalPriceMxn !== null && originalPriceMxn > priceMxn;
  return {
    price: formatPrice(priceMxn, language),
    originalPrice: isReduced ? formatPrice(originalPriceMxn, language) : null,
    conditionLabel: condition && translate(`listing.conditions.${condition}`),
    title: posterTitle(input.title),
    publishedLabel: translate('share.poster.published'),
    publishedDate: formatShortDate(input.createdAt, language),
    sellerName: input.sellerName,
    sellerMeta: [input.cityLabel, translate('share.poster.sellerLine')].filter(Boolean).join(' · '),
    photoUrl: photoPath && publicPhotoUrl(photoPath),
    avatarUrl: avatarPath && publicPhotoUrl(avatarPath),
    qrUrl: listingUrl(input.id),
    soldLabel: input.status === 'sold' ? translate('share.poster.sold') : null,
    scanTitle: translate('share.poster.scanTitle'),
    scanSteps: [translate('share.poster.scanStepOne'), translate('share.poster.scanStepTwo')],
  };
}

export type PosterModel = ReturnType<typeof posterModel>;
