import { useClock } from '../useClock';
import { nextReviewPromptRefreshMs, type ReviewTimes } from './windows';

/** The time to judge a sale's review windows by; it moves on when one of them does. */
export const useReviewClock = (times: ReviewTimes) =>
  useClock(JSON.stringify(times), (now) => nextReviewPromptRefreshMs({ ...times, now }));
