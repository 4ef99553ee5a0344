import Localisation, { SUPPORTED_LANGUAGES, translatorOf } from '@/ui/i18n';
import { es } from '@/ui/i18n/es';

import { decideBannerPresentation, notificationHref, notificationText } from './presentation';

jest.mock('@/data/backend', () => ({}));

test.each([
  ['new_follower', {}, "The server's words"],
  ['type_of_a_later_version', { count: 1 }, "The server's words"],
  [
    'price_drop',
    { amount: 900, oldAmount: 1200 },
    'An item you saved is now $900 MXN, down from $1200.',
  ],
  ['favorite_milestone', { count: 1, listingTitle: 'Sofa' }, '1 person has saved Sofa.'],
  ['appeal_resolved', { outcome: 'denied' }, 'We reviewed your appeal and the decision stands.'],
  ['appeal_resolved', { outcome: 'new' }, 'We reviewed your appeal.'],
  ['report_filed', { reason: null }, 'New report: Other. Review it in the moderation queue.'],
])('%s with %j reads "%s"', (type, params, body) => {
  Localisation.setLanguage('en');
  const row = { type, params, title: '', body: "The server's words" };
  expect(notificationText(row, Localisation.translate).body).toBe(body);
});

test.each([
  [{ type: 'listing_sold', conversation_id: 'c' }, '/transactions?role=seller'],
  [{ type: 'review_received' }, '/user/me'],
  [{ type: 'review_replied', sale_id: 's' }, '/sale/s'],
  [{ type: 'review_replied' }, '/notifications'],
  [{ type: 'new_follower', actorId: 'a' }, '/user/a'],
  [{ type: 'price_drop', listingId: '../account/delete' }, '/listing/..%2Faccount%2Fdelete'],
  [{ type: 'saved_search_match', listingId: 'l' }, '/listing/l'],
  [{ type: 'saved_search_match', listing_id: 'l', listings: { id: 'l' } }, '/listing/l'],
  [{ type: 'saved_search_match', listing_id: 'l', listings: null }, '/saved-searches'],
  [{ type: 'saved_search_match', listing_id: null }, '/saved-searches'],
  [{ type: 'appeal_resolved' }, '/account-status'],
  [{ type: 'offer_received', conversation_id: 'c' }, '/chat/c'],
  [{ conversationId: 'c' }, '/chat/c'],
  [{ type: 'report_resolved', conversation_id: 'c' }, '/notifications'],
])('%j leads to %s', (target, href) => {
  expect(notificationHref(target, 'me')).toBe(href);
});

test.each([
  ['/', { conversationId: 'open' }, 'suppress'],
  ['/', { conversationId: 'other' }, 'banner'],
  ['/notifications', {}, 'suppress'],
  ['/notifications', null, 'banner'],
  ['/listing/l/edit', { type: 'price_drop', listing_id: 'l' }, 'suppress'],
  ['/listing/l', { type: 'price_drop', listing_id: 'other' }, 'banner'],
  ['/listing/l', { type: 'offer_received', listing_id: 'l' }, 'banner'],
  ['/user/a', { type: 'new_follower', actor_id: 'a' }, 'suppress'],
  ['/user/me', { type: 'review_received' }, 'suppress'],
  ['/user/a', { type: 'review_received' }, 'banner'],
])('on %s, %j gives "%s"', (pathname, payload, decision) => {
  const context = { pathname, activeConversationId: 'open', currentUserId: 'me' };
  expect(decideBannerPresentation(payload, context)).toBe(decision);
});

test.each(SUPPORTED_LANGUAGES)(
  'in %s no type has a gap, even without names and titles',
  (language) => {
    const types = Object.keys(es).flatMap(
      (key) => key.match(/^notifications\.types\.(\w+)\.title$/)?.[1] ?? [],
    );
    expect(types).toHaveLength(19);
    const params = { amount: 900, oldAmount: 1200, count: 2, searchLabel: 'Bicis' };
    for (const type of types) {
      const { title, body } = notificationText(
        { type, params, title: null, body: null },
        translatorOf(language),
      );
      expect(title).toBeTruthy();
      expect(body).toMatch(/^[\p{Lu}\d].+\.$/u);
      expect(body).not.toMatch(/ {2}| [.,]|\$\D|«»|“”/);
    }
  },
);
