import { fetchInTime, TIME_LIMITS_MS } from './time-limit';

let signal: AbortSignal;

beforeEach(() => {
  jest.useFakeTimers();
  globalThis.fetch = (_, init) => {
    signal = init!.signal!;
    return new Promise(() => {});
  };
});
afterEach(() => jest.useRealTimers());

test.each([
  ['/rest/v1/listing_favorites', TIME_LIMITS_MS.call],
  ['/functions/v1/suggest-category', TIME_LIMITS_MS.serverFunction],
])('%s without an answer fails like a lost network, and is given up', async (path, limitMs) => {
  const answer = fetchInTime(`http://backend${path}`);
  jest.advanceTimersByTime(limitMs - 1);
  expect(signal.aborted).toBe(false);
  jest.advanceTimersByTime(1);
  await expect(answer).rejects.toThrow('Network request failed');
  expect(signal.aborted).toBe(true);
});

test('its caller can still give a request up', () => {
  const caller = new AbortController();
  void fetchInTime('http://backend/rest/v1/cities', { signal: caller.signal });
  caller.abort();
  expect(signal.aborted).toBe(true);
});

// Elsewhere the platform ends it.
const testOnAndroid = process.env.EXPO_OS === 'android' ? test : test.skip;

testOnAndroid.each(['text', 'arrayBuffer'] as const)(
  'a body that never ends fails as %s',
  async (read) => {
    globalThis.fetch = async () => ({ [read]: () => new Promise(() => {}) }) as unknown as Response;
    const body = (await fetchInTime('http://backend/rest/v1/cities'))[read]();
    jest.advanceTimersByTime(TIME_LIMITS_MS.call);
    await expect(body).rejects.toThrow('Network request failed');
  },
);
