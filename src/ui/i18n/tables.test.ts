import { en } from './en';
import { es } from './es';
import { lookUp, SUPPORTED_LANGUAGES } from './lookup';

const placeholders = (text: string) => [...text.matchAll(/\{\{(\w+)\}\}/g)].map((m) => m[1]).sort();

test('both tables hold the same keys with the same placeholders and no empty text', () => {
  expect(Object.keys(es)).toEqual(Object.keys(en));
  for (const [key, text] of Object.entries(en)) {
    const spanish = es[key as keyof typeof es];
    expect([key, text.trim() !== '', spanish.trim() !== '']).toEqual([key, true, true]);
    expect([key, placeholders(spanish)]).toEqual([key, placeholders(text)]);
  }
});

/** The values that complete a key at run time, many of them words from the server. */
const BUILT_KEYS = {
  'chats.filters': 'all action buying selling unread',
  'guidance.safePlaces.category': 'metro train bus mall store bank police',
  'handoff.events': 'delivered confirmed cancelled',
  'handoff.steps': '1 2 3',
  'home.tabs': 'following forYou recent',
  'listing.conditions': 'new like_new good fair for_parts',
  'listing.progress.sections': 'photos compose details price delivery',
  'listing.statuses': 'draft active reserved sold removed deleted',
  'mediaEditor.cropHandles': 'topLeft top topRight right bottomRight bottom bottomLeft left',
  'mediaEditor.ratios': 'free original square portrait wide',
  'mediaEditor.sticker': 'recommended decorations emoji',
  'mediaEditor.sticker.badgeText': 'vendido nuevo rebaja arrow ring',
  'mediaEditor.text.style': 'plain outline solid',
  'mediaEditor.text.tabs': 'style fancy',
  'mediaEditor.tools': 'crop text sticker mosaic brush',
  'moderation.admin.appeals.filters': 'open granted denied',
  'moderation.admin.filters': 'open reviewed actioned',
  'moderation.admin.severity': 'high medium low',
  'moderation.admin.source': 'user automated',
  'moderation.appeal.intro': 'suspension listing',
  'moderation.appeal.statuses': 'open granted denied',
  'moderation.appeal.subjects': 'suspension listing',
  'moderation.report.reasons': 'spam scam prohibited offensive other not_received not_as_described',
  'moderation.targetTypes': 'listing user message sale handoff',
  'notifications.fallback':
    'someone seller buyer otherParty followedSeller item yourItem transaction newItem savedItem',
  'offers.events': 'rejected withdrawn released',
  'profile.edit.backgroundThemes': 'default garden cobalt night',
  'profile.response': 'minutes underHour someHours oneDay fewDays',
  'search.sort': 'best recent distance price_asc price_desc',
  'settings.deleteAccount.items': 'listings conversations reviews profile',
  'settings.notifications.categories':
    'messages offers reviews follows wishlist engagement moderation default',
  'share.channels': 'whatsapp facebook telegram x',
  guidance:
    'sell.faster.title sell.faster.bullets.1 sell.faster.bullets.2 sell.faster.bullets.3 sell.meetInPublic.body handoff.meetSafely.body',
  'transactions.empty': 'purchases sales',
  transactions: 'seller buyer',
};

const NOTIFICATION_TYPES =
  'offer_received offer_accepted offer_rejected offer_countered listing_sold review_received review_replied review_followup new_follower listing_published price_drop favorite_milestone saved_search_match report_filed listing_removed report_resolved account_suspended appeal_filed appeal_resolved';

test.each(SUPPORTED_LANGUAGES)(
  'every key that is built from a value finds a text in %s',
  (language) => {
    const keys = [
      ...Object.entries(BUILT_KEYS).flatMap(([family, values]) =>
        values.split(' ').map((value) => `${family}.${value}`),
      ),
      ...NOTIFICATION_TYPES.split(' ').flatMap((type) => [
        `notifications.types.${type}.title`,
        `notifications.types.${type}.body`,
      ]),
    ];
    expect(keys.filter((key) => lookUp(language, key, { count: 2 }) === '')).toEqual([]);
  },
);

test('every plural has a text for one and a text for many', () => {
  const plurals = Object.keys(en).flatMap((key) => /^(.+)_(?:one|other)$/.exec(key)?.[1] ?? []);
  const isWhole = (key: string) => `${key}_one` in en && (`${key}_other` in en || key in en);
  expect(plurals.filter((key) => !isWhole(key))).toEqual([]);
});

test('only the start of a chat preview ends in a space', () => {
  const padded = [en, es].flatMap((table) =>
    Object.values(table).filter((text) => text !== text.trim()),
  );
  expect(padded).toEqual(['You: ', 'Tú: ']);
});

test.each([
  ['calls what is posted an "anuncio"', /(Publicar|Editar) artículo/],
  ['never asks for a bare "estado", which is also a state of Mexico', /^Elige el estado$/],
  ['speaks to one person', /\b(Véanse|Reúnanse)\b/],
  ['has the location switched on, not permitted', /Permite tu ubicación/],
])('the Spanish %s', (_, wording) => {
  expect(Object.values(es).filter((text) => wording.test(text))).toEqual([]);
});
