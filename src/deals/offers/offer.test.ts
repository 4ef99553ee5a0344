import { discountPercent, isValidOfferAmount, offerErrorKey, parseAmount } from './offer';

test.each([
  ['', null],
  ['gratis', null],
  ['000', null],
  ['1', 1],
  ['007', 7],
  ['1,500', 1500],
  ['$1 500', 1500],
  ['15.50', 15],
  ['10000000', 10_000_000],
  ['10000001', null],
])('"%s" offers %s', (text, amount) => expect(parseAmount(text)).toBe(amount));

test.each([0, -1, 1.5, NaN, '5', null])('%p is no amount', (value) =>
  expect(isValidOfferAmount(value)).toBe(false),
);

test.each([
  [500, 1000, 50],
  [995, 1000, 1],
  [999, 1000, 0],
  [1, 1000, 100],
  [1000, 1000, null],
  [5, 0, null],
  [5, null, null],
])('an offer of %s on %s lies %s percent below', (amount, price, percent) =>
  expect(discountPercent(amount, price)).toBe(percent),
);

test.each([
  [{ message: 'offer_expired', code: 'P0001' }, 'offers.errors.expired'],
  [new Error('blocked: user_suspended'), 'moderation.suspended.actionBlocked'],
  ['offer_expired, unblocked', 'offers.errors.blocked'],
  [{ message: 'rate_limited' }, 'offers.error'],
  [undefined, 'offers.error'],
])('the failure %p reads %s', (error, key) => expect(offerErrorKey(error)).toBe(key));
