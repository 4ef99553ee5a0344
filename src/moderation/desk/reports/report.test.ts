import type { ModerationReportRow } from '../cases';
import { isRemovable, reportedParty, reporterLine, reportPreview, suggestedReason } from './report';

const seller = { sellerId: 's', sellerUsername: 'sara', sellerSuspendedAt: null };
const sale = { ...seller, buyerId: 'b', buyerUsername: 'beto', buyerSuspendedAt: '2026-01-01' };
const about = (target_type: string, target: object | null, more = {}) =>
  ({ target_type, target, target_id: 't', reporter_id: 'r', ...more }) as ModerationReportRow;

test.each([
  ['a person', about('user', { username: 'u', suspendedAt: '2026-01-01' }), ['t', true]],
  ['a listing', about('listing', seller), ['s', false]],
  ['a message', about('message', { senderId: 'm', senderUsername: 'mia' }), ['m', false]],
  ['a sale, by its seller', about('sale', sale, { reporter_id: 's' }), ['b', true]],
  ['a sale, by its buyer', about('sale', sale, { reporter_id: 'b' }), ['s', false]],
  ['a sale, by nobody', about('sale', sale, { reporter_id: null }), ['s', false]],
  ['a hand-off', about('handoff', { body: 'Silla' }), null],
  ['something gone', about('listing', null), null],
])('whom the report of %s is against', (_, report, expected) => {
  const party = reportedParty(report);
  expect(party && [party.id, party.isSuspended]).toEqual(expected);
});

test('a listing can be removed until it is removed or deleted', () => {
  const statuses = ['active', 'reserved', 'sold', 'removed', 'deleted'];
  expect(statuses.filter((status) => isRemovable(about('listing', { status })))).toEqual([
    'active',
    'reserved',
    'sold',
  ]);
});

test("a trade's own reasons suggest none for a suspension", () => {
  const suggested = (reason: string) => suggestedReason(about('sale', sale, { reason }));
  expect([suggested('scam'), suggested('not_received')]).toEqual(['scam', undefined]);
});

test('people without a name or an account are still worded properly', () => {
  expect(reportPreview(about('user', { username: 'ana', displayName: null }))).toBe('@ana');
  const filed = { source: 'user', reporter_username: null, created_at: '2020-03-09T12:00:00' };
  expect(reporterLine(about('user', null, filed), 'en')).toBe('Mar 9, 20');
});
