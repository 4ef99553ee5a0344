import { act, renderHook } from '@testing-library/react-native';

import { translatorOf } from '@/ui/i18n';

import { reviewCell } from '../transactions/review-cell';
import { reviewPrompt } from './thread/prompt';
import { useReviewClock } from './useReviewClock';
import {
  canAddFollowup,
  canEditReview,
  canReplyToReview,
  canSubmitNewReview,
  reviewSettlementDaysLeft,
  reviewSubmissionDaysLeft,
} from './windows';

const HOUR = 3_600_000;
const DAY = 24 * HOUR;
const NOW = Date.parse('2026-04-05T12:00:00Z');
const ago = (ms: number) => new Date(NOW - ms).toISOString().replace('Z', '000+00:00');

test.each<[string, number, (start: string) => boolean]>([
  [
    'a first rating',
    30 * DAY,
    (sold_at) => canSubmitNewReview({ sold_at, review_window_started_at: null }, NOW),
  ],
  ['an edit', DAY, (created_at) => canEditReview({ created_at }, NOW)],
  ['a changed reply', DAY, (replied_at) => canReplyToReview({ replied_at }, NOW)],
  ['a changed follow-up', DAY, (followup_at) => canAddFollowup({ followup_at }, NOW)],
])('%s is allowed to the last millisecond of its window', (_, windowMs, isAllowed) => {
  expect([ago(windowMs), ago(windowMs + 1), 'never'].map(isAllowed)).toEqual([true, false, false]);
});

test('days left are rounded up, end at 0, and need a start', () => {
  const starts = [ago(DAY - 60_000), ago(7 * DAY - 1), ago(10 * DAY), null];
  expect(starts.map((start) => reviewSettlementDaysLeft(start, NOW))).toEqual([7, 1, 0, null]);
  expect(reviewSubmissionDaysLeft('never', NOW)).toBeNull();
});

test.each([
  { sold: 22 * DAY + HOUR, hint: /^How did the trade go/, action: 'Rate', cell: 'rateAction' },
  { sold: 23 * DAY + HOUR, hint: /for 7 more days/, action: 'Rate', cell: 'rateAction' },
  { sold: 30 * DAY - HOUR, hint: /for 1 more day\./, action: 'Rate', cell: 'rateAction' },
  { sold: 31 * DAY, hint: /^$/, cell: 'windowClosedAction' },
  { started: 6.5 * DAY, hint: /^1 day left/, action: 'Rate', cell: 'rateAction' },
  { started: 8 * DAY, hint: /may be recorded shortly/, action: 'Rate', cell: 'rateAction' },
  { source: 'member', age: HOUR, hint: /^$/, action: 'Edit', cell: 'editAction' },
  { source: 'member', age: 25 * HOUR, hint: /^$/, cell: 'ratedAction' },
  { source: 'auto', age: HOUR, hint: /7 days/, action: 'Rate now', cell: 'replaceAutoAction' },
  { source: 'auto', age: 25 * HOUR, hint: /7 days/, cell: 'autoBadge' },
])('thread and card agree on case $#: $cell', ({ sold = 40 * DAY, started, ...own }) => {
  const soldAt = ago(sold);
  const reviewWindowStartedAt = started ? ago(started) : null;
  const myReview = own.source ? { source: own.source, created_at: ago(own.age), rating: 5 } : null;
  const sale = { soldAt, reviewWindowStartedAt, myReview, otherName: 'Ana' };
  const prompt = reviewPrompt(sale, NOW, translatorOf('en'));
  expect(prompt.hint ?? '').toMatch(own.hint);
  expect(prompt.action?.title).toBe(own.action);

  const row = { sold_at: soldAt, review_window_started_at: reviewWindowStartedAt };
  const cell = reviewCell(row, myReview, NOW);
  expect([cell.label, cell.state === 'closed']).toEqual([`reviews.${own.cell}`, !own.action]);
});

test('the clock moves just after each change, and rests when none is left', () => {
  jest.useFakeTimers({ now: NOW });
  const times = {
    soldAt: ago(9 * DAY),
    reviewWindowStartedAt: ago(6 * DAY - 2 * HOUR),
    reviewCreatedAt: ago(DAY - 5 * HOUR),
  };
  const { result } = renderHook(() => useReviewClock(times));
  const readings = new Set<number>();
  for (let hour = 0; hour < 72; hour++) {
    act(() => jest.advanceTimersByTime(HOUR));
    readings.add(result.current - NOW);
  }
  expect([...readings]).toEqual([0, 2 * HOUR + 50, 5 * HOUR + 50, 26 * HOUR + 50]);
  jest.useRealTimers();
});
