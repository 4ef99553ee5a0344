import { formatResponseBucket } from './response-time';

test.each([
  [5, 0, 'Usually replies within minutes'],
  [5, 899, 'Usually replies within minutes'],
  [5, 900, 'Usually replies within the hour'],
  [5, 3599.9, 'Usually replies within the hour'],
  [5, 3600, 'Usually replies within a few hours'],
  [5, 21_600, 'Usually replies within a day'],
  [5, 86_400, 'Usually replies within a few days'],
  [4, 60, null],
  [undefined, 60, null],
  [50, null, null],
])('%s replies with a median of %s s: %s', (respondedCount, medianSeconds, line) => {
  expect(formatResponseBucket({ respondedCount, medianSeconds }, 'en')).toBe(line);
});
