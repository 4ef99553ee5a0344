import { PRIVATE_REPORTING } from './privacy';

const { beforeBreadcrumb, beforeSend, beforeSendTransaction } = PRIVATE_REPORTING;

test('a report keeps its addresses but loses their queries', () => {
  const report = beforeSend({
    request: { url: 'https://brivola.mx/?code=secret', query_string: 'code=secret' },
    exception: { values: [{ value: 'PUT https://b.co/up/a.jpg?token=secret failed. Why?' }] },
  });
  expect(report).toEqual({
    request: { url: 'https://brivola.mx/' },
    exception: { values: [{ value: 'PUT https://b.co/up/a.jpg failed. Why?' }] },
  });
});

test('a trace loses the queries of its requests and leaves the bookkeeping alone', () => {
  const bookkeeping: Record<string, unknown> = {};
  bookkeeping.self = bookkeeping;
  const trace = beforeSendTransaction({
    sdkProcessingMetadata: bookkeeping,
    spans: [{ data: { url: '/login#access_token=secret', 'http.query': 'secret', status: 200 } }],
  });
  expect(trace.spans).toEqual([{ data: { url: '/login', status: 200 } }]);
  expect(trace.sdkProcessingMetadata).toBe(bookkeeping);
});

test.each([
  [{ data: { to: '/search/results?q=cuna' } }, { data: { to: '/search/results' } }],
  [{ message: 'div > button[aria-label="Ana Torres"]' }, { message: 'div > button' }],
  [{ category: 'console', message: 'ana@example.com' }, null],
])('the note %j is kept as %j', (note, kept) => {
  expect(beforeBreadcrumb(note)).toEqual(kept);
});
