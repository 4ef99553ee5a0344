import type { ConversationListRow } from '@/data/conversations/records';
import type { IconName } from '@/ui/controls/Icon';
import type { TextKey, Translate } from '@/ui/i18n';

const KINDS: Record<string, { icon: IconName; label?: TextKey } | undefined> = {
  image: { icon: 'camera-outline', label: 'chats.previewImage' },
  location: { icon: 'location-outline', label: 'chats.previewLocation' },
  offer: { icon: 'pricetag-outline', label: 'chats.previewOffer' },
  listing: { icon: 'pricetags-outline' },
  review: { icon: 'star-outline', label: 'chats.previewReview' },
  handoff: { icon: 'cube-outline', label: 'chats.previewHandoff' },
};

/** What a message says, or what kind it is. */
export function wordsOf({ kind, body }: { kind: string; body: string }, translate: Translate) {
  const label = KINDS[kind]?.label;
  return label ? translate(label) : body;
}

/** A conversation's last word in one line. */
export function previewOf(
  { messages: [newest], listings }: ConversationListRow,
  userId: string,
  translate: Translate,
): { text: string; icon?: IconName } {
  if (!newest) return { text: listings?.title ?? '' };
  const prefix = newest.sender_id === userId ? translate('chats.you') : '';
  return { text: prefix + wordsOf(newest, translate), icon: KINDS[newest.kind]?.icon };
}
