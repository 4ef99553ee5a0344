import type { Href } from 'expo-router';

import { publicPhotoUrl } from '@/data/backend';
import { firstBySortOrder, profileName } from '@/data/format';
import type { IconName } from '@/ui/controls/Icon';
import type { TextKey, TextValues, Translate } from '@/ui/i18n';
import type { ToneName } from '@/ui/theme';

import type { BannerRequest } from './banners/queue';
import type { NotificationWords } from './NotificationContent';
import type { NotificationRecord, NotificationType } from './record';
import type { ScreenContext } from './screen-context';
import { readText, subjectOf, SUBJECTS, type Subject } from './subject';

type FallbackWord<Key = TextKey> = Key extends `notifications.fallback.${infer Word}`
  ? Word
  : never;

/** The words stand in for a missing name and a missing title. */
type Look = [
  icon: IconName,
  tone: ToneName,
  showActor: boolean,
  actorWord: FallbackWord,
  listingWord: FallbackWord,
  subject: keyof typeof SUBJECTS,
];

const LOOKS: Record<NotificationType, Look> = {
  offer_received: ['pricetag-outline', 'warning', true, 'someone', 'yourItem', 'chat'],
  offer_accepted: ['checkmark-circle-outline', 'success', true, 'seller', 'item', 'chat'],
  offer_rejected: ['close-circle-outline', 'neutral', true, 'seller', 'item', 'chat'],
  offer_countered: ['swap-horizontal-outline', 'warning', true, 'otherParty', 'item', 'chat'],
  listing_sold: ['bag-check-outline', 'success', true, 'buyer', 'item', 'sale'],
  review_received: ['star-outline', 'warning', true, 'someone', 'transaction', 'rating'],
  review_replied: ['arrow-undo-outline', 'warning', true, 'otherParty', 'transaction', 'reply'],
  review_followup: ['chatbox-ellipses-outline', 'warning', true, 'someone', 'transaction', 'reply'],
  new_follower: ['person-add-outline', 'success', true, 'someone', 'item', 'follower'],
  listing_published: ['sparkles-outline', 'info', true, 'followedSeller', 'newItem', 'listing'],
  price_drop: ['trending-down-outline', 'info', false, 'seller', 'savedItem', 'listing'],
  favorite_milestone: ['heart-outline', 'info', false, 'someone', 'yourItem', 'listing'],
  saved_search_match: ['search-outline', 'info', false, 'someone', 'newItem', 'match'],
  report_filed: ['flag-outline', 'warning', false, 'someone', 'item', 'desk'],
  listing_removed: ['alert-circle-outline', 'danger', false, 'seller', 'yourItem', 'removal'],
  report_resolved: ['shield-checkmark-outline', 'success', false, 'someone', 'item', 'desk'],
  account_suspended: ['lock-closed-outline', 'danger', false, 'someone', 'item', 'account'],
  appeal_filed: ['megaphone-outline', 'info', false, 'someone', 'item', 'desk'],
  appeal_resolved: ['shield-checkmark-outline', 'success', false, 'someone', 'yourItem', 'account'],
};

const UNKNOWN_LOOK: Look = ['notifications-outline', 'brand', false, 'someone', 'item', 'desk'];

/** An app on a phone may be older than the news. */
const isKnown = (type = ''): type is NotificationType => Object.hasOwn(LOOKS, type);

const lookOf = (type?: string) => (isKnown(type) ? LOOKS[type] : UNKNOWN_LOOK);

export function notificationVisual(type?: string) {
  const [icon, tone, showActor] = lookOf(type);
  return { icon, tone, showActor };
}

type Wording = Pick<NotificationRecord, 'type' | 'title' | 'body' | 'params'>;

/** In the reader's language; a row without values or of an unknown type has only its own words. */
export function notificationText({ type, title, body, params }: Wording, translate: Translate) {
  const values = (params ?? {}) as TextValues;
  if (Object.keys(values).length === 0 || !isKnown(type)) return { title, body };
  const [, , , actorWord, listingWord] = LOOKS[type];
  const group = `notifications.types.${type}` as const;
  return {
    title: translate(`${group}.title`),
    body: translate(`${group}.body`, {
      ...values,
      context: readText(values, 'outcome'),
      actorName: values.actorName ?? translate(`notifications.fallback.${actorWord}`),
      listingTitle: values.listingTitle ?? translate(`notifications.fallback.${listingWord}`),
      reasonLabel: translate(`moderation.report.reasons.${values.reason ?? 'other'}` as TextKey),
    }),
  };
}

/** What news is about; a push without a type tells of a chat message. */
export const newsSubject = (type?: string): Subject => SUBJECTS[type ? lookOf(type)[5] : 'chat'];

/** Where a tap on a notification or on its push leads. */
export function notificationHref(target: unknown, currentUserId: string | null): Href {
  const ids = subjectOf(target);
  // A record comes with its listing, unless that has been deleted or removed.
  const isReadable = (target as Partial<NotificationRecord> | null)?.listings !== null;
  return newsSubject(ids.type).href({ ...ids, currentUserId, isReadable }) ?? '/notifications';
}

/** No banner tells of what the person is looking at already. */
export function decideBannerPresentation(
  payload: unknown,
  { activeConversationId, pathname, currentUserId }: ScreenContext,
): 'banner' | 'suppress' {
  if (typeof payload !== 'object' || payload === null) return 'banner';
  const [page] = pathname?.match(/^\/(listing|user)\/[^/?]+/) ?? [];
  const isOnShow =
    subjectOf(payload).conversationId === activeConversationId ||
    pathname === '/notifications' ||
    page === notificationHref(payload, currentUserId);
  return isOnShow ? 'suppress' : 'banner';
}

function notificationActor({ type, actor, params }: NotificationRecord) {
  const name = profileName(actor) || readText(params, 'actorName');
  if (!notificationVisual(type).showActor || !(actor || name)) return undefined;
  return { name, avatarUrl: actor?.avatar_url ?? undefined };
}

type WithPhotos = { listing_photos: { storage_path: string; sort_order: number }[] };

export function listingThumbnail(listing: WithPhotos | null) {
  const cover = firstBySortOrder(listing?.listing_photos);
  return cover ? publicPhotoUrl(cover.storage_path) : undefined;
}

/** What a notification's banner and its row say. */
export function notificationWords(
  record: NotificationRecord,
  translate: Translate,
): NotificationWords {
  const { title, body } = notificationText(record, translate);
  const { icon, tone } = notificationVisual(record.type);
  return {
    title: title ?? '',
    body: body ?? undefined,
    icon,
    tone,
    actor: notificationActor(record),
    thumbnailUrl: listingThumbnail(record.listings),
  };
}

export function notificationBannerRequest(
  record: NotificationRecord,
  translate: Translate,
  currentUserId: string | null,
): BannerRequest {
  return {
    ...notificationWords(record, translate),
    dedupeKey: `notification:${record.id}`,
    notificationId: record.id,
    href: notificationHref(record, currentUserId),
  };
}

/** How a chat message looks in a banner. */
export const MESSAGE_VISUAL = { icon: 'chatbubble-ellipses-outline', tone: 'brand' } as const;
