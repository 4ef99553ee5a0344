import type { SkImage } from '@shopify/react-native-skia';

import { roundedRect } from '@/drawing/paint';
import { initials } from '@/ui/controls/Avatar';

import { CONTENT_RIGHT, GUTTER, PosterColors, PosterLayout, PosterType } from '../poster-design';
import type { PosterModel } from '../poster-model';
import { WRAP_SHARE, type Pen } from './pen';

const { identity } = PosterLayout;
const AVATAR_GAP = 24;
const PILL_PADDING = 16;

function drawAvatar(pen: Pen, name: string, avatar: SkImage | null) {
  const { top, avatar: side } = identity;
  const circle = roundedRect(GUTTER, top, side, side, side / 2);
  if (avatar) return pen.cover(circle, avatar);
  pen.fill(circle, PosterColors.avatarFallback);
  const letters = pen.layout(initials(name), {
    size: PosterType.sellerName,
    color: PosterColors.onAvatarFallback,
    weight: 700,
    align: 'center',
    width: side,
  });
  letters.paint(GUTTER, top + (side - letters.height) / 2);
}

/** Name and place also take the room that a short price leaves. */
export function drawSeller(
  pen: Pen,
  model: PosterModel,
  avatar: SkImage | null,
  priceLeft: number,
) {
  drawAvatar(pen, model.sellerName, avatar);
  const x = GUTTER + identity.avatar + AVATAR_GAP;
  const width = Math.max(
    GUTTER + identity.sellerWidth - x,
    (priceLeft - AVATAR_GAP - x) / WRAP_SHARE,
  );
  const name = pen.layout(model.sellerName, {
    size: PosterType.sellerName,
    color: PosterColors.ink,
    weight: 700,
    width,
  });
  const meta = pen.layout(model.sellerMeta, {
    size: PosterType.sellerMeta,
    color: PosterColors.inkMuted,
    width,
  });
  const top = identity.top + (identity.avatar - name.height - 5 - meta.height) / 2;
  name.paint(x, top);
  meta.paint(x, top + name.height + 5);
}

/** Gives the room that it has taken at the right margin. */
function drawCondition(pen: Pen, label: string, top: number) {
  const height = identity.secondaryHeight;
  const text = pen.layout(label, {
    size: PosterType.badge,
    color: PosterColors.onBadge,
    weight: 800,
  });
  const width = text.width + 2 * PILL_PADDING;
  const left = CONTENT_RIGHT - width;
  pen.fill(roundedRect(left, top, width, height, height / 2), PosterColors.badge);
  text.paint(left + PILL_PADDING, top + (height - text.height) / 2);
  return width + PILL_PADDING;
}

function drawEarlierPrice(pen: Pen, price: string, right: number, top: number) {
  const text = pen.layout(price, { size: PosterType.strikePrice, color: PosterColors.inkMuted });
  const left = right - text.width;
  text.paint(left, top);
  const barTop = top + text.baseline - 0.28 * PosterType.strikePrice;
  pen.fill(roundedRect(left, barTop, text.width, 3, 0), PosterColors.inkMuted);
}

/** Gives the place where the price begins. */
export function drawPrice(pen: Pen, { price, originalPrice, conditionLabel }: PosterModel) {
  const { priceLeft, priceTop, secondaryTop, secondaryGap } = identity;
  const width = CONTENT_RIGHT - priceLeft;
  const look = {
    size: PosterType.price,
    color: PosterColors.price,
    serif: true,
    weight: 700,
  } as const;
  // A price that is cut short would be another price.
  const size = Math.min(look.size, Math.floor((look.size * width) / pen.measure(price, look)));
  const text = pen.layout(price, { ...look, size, align: 'right', width });
  const y = priceTop + look.size - size;
  text.paint(priceLeft, y);

  const top = Math.max(secondaryTop, y + text.height + secondaryGap);
  const taken = conditionLabel ? drawCondition(pen, conditionLabel, top) : 0;
  if (originalPrice) drawEarlierPrice(pen, originalPrice, CONTENT_RIGHT - taken, top + 4);
  return CONTENT_RIGHT - Math.min(width, pen.measure(price, { ...look, size }));
}
