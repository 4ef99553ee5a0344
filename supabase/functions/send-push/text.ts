import texts from './texts.json' with { type: 'json' };

export type ClaimedPush = {
  id: number;
  tokens: string[];
  locale: string;
  category: string;
  /** The notification's type; null for a chat message. */
  type: string | null;
  /** The chat message's kind. */
  kind: string | null;
  sender_name: string | null;
  body: string | null;
  params: Record<string, unknown>;
  data: Record<string, string>;
};

// The words for a missing actor name and a missing listing title.
const fallbacks: Record<string, [actor: string, listing: string]> = {
  offer_received: ['someone', 'yourItem'],
  offer_accepted: ['seller', 'item'],
  offer_rejected: ['seller', 'item'],
  offer_countered: ['otherParty', 'item'],
  listing_sold: ['buyer', 'item'],
  review_received: ['someone', 'transaction'],
  review_replied: ['otherParty', 'transaction'],
  review_followup: ['someone', 'transaction'],
  listing_published: ['followedSeller', 'newItem'],
  price_drop: ['seller', 'savedItem'],
  favorite_milestone: ['someone', 'yourItem'],
  saved_search_match: ['someone', 'newItem'],
  listing_removed: ['seller', 'yourItem'],
  appeal_resolved: ['someone', 'yourItem'],
};

// A push holds 4 KB, and a message's letters take up to four bytes each.
const MAX_BODY = 500;

const messageTexts: Record<string, string> = {
  image: 'notifications.message.photo',
  location: 'notifications.message.location',
  listing: 'notifications.message.listing',
};

/** Title and body as the app words them, in the recipient's language. */
export function pushText(push: ClaimedPush): { title: string; body: string } {
  const language = push.locale === 'en' ? 'en' : 'es';
  const table: Record<string, string | undefined> = texts[language];
  const word = (name: string) => table[`notifications.fallback.${name}`]!;

  if (!push.type) {
    const standard = messageTexts[push.kind ?? ''];
    return {
      title: push.sender_name ?? word('someone'),
      body: (standard && table[standard]) ?? [...(push.body ?? '')].slice(0, MAX_BODY).join(''),
    };
  }

  const { params } = push;
  const [actor, listing] = fallbacks[push.type] ?? ['someone', 'item'];
  const reason = table[`moderation.report.reasons.${params.reason ?? 'other'}`];
  const values: Record<string, unknown> = {
    ...params,
    actorName: params.actorName ?? word(actor),
    listingTitle: params.listingTitle ?? word(listing),
    reasonLabel: reason ?? table['moderation.report.reasons.other'],
  };
  const key = `notifications.types.${push.type}`;
  const body =
    table[`${key}.body_${params.outcome}`] ??
    table[`${key}.body_${params.count === 1 ? 'one' : 'other'}`] ??
    table[`${key}.body`] ??
    '';
  return {
    title: table[`${key}.title`] ?? '',
    body: body.replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(values[name] ?? '')),
  };
}
