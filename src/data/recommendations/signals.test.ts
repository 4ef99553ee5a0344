const SESSION_KEY = 'brivola:recommendation-session';
const VIEWED_KEY = 'brivola:recent-listings:v1';

const mockRpc = jest.fn();
jest.mock('../backend', () => ({ supabase: { rpc: mockRpc } }));
jest.mock('expo-crypto', () => ({}));

/** A new process on a device that has stored this. */
async function start(stored: Record<string, string> = {}) {
  jest.resetModules();
  mockRpc.mockReset().mockResolvedValue({ error: null });
  const { default: store } = await import('@react-native-async-storage/async-storage');
  await store.multiSet(Object.entries(stored));
  return {
    store,
    ...(await import('./recommendation-session')),
    ...(await import('./viewed-listings')),
    ...(await import('./guest-signal-handoff')),
  };
}

const sentEvents = () => mockRpc.mock.calls.map(([, values]) => values.p_events);

describe('the session id', () => {
  test('is made once, also without a generator, and stored bare', async () => {
    const { ensureRecommendationSession: ensure, store } = await start();
    const [first, second] = await Promise.all([ensure(), ensure()]);
    expect(first).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
    expect([second, await store.getItem(SESSION_KEY)]).toEqual([first, first]);
  });

  test('is whatever was stored', async () => {
    const app = await start({ [SESSION_KEY]: 'mine' });
    expect(await app.ensureRecommendationSession()).toBe('mine');
  });

  test('is not overwritten when it could not be read', async () => {
    const app = await start({ [SESSION_KEY]: 'mine' });
    jest.mocked(app.store.getItem).mockRejectedValueOnce(new Error('locked'));
    expect(await app.ensureRecommendationSession()).toHaveLength(36);
    expect(await app.store.getItem(SESSION_KEY)).toBe('mine');
  });
});

test('events go in fifties and stop at the first failure', async () => {
  const { recordRecommendationEvents: record } = await start();
  const events = Array(120).fill({ listing_id: 'a', event_type: 'impression', source: 'recent' });
  await record('session', 'run', []);
  await record('session', 'run', events);
  expect(sentEvents().map((chunk) => chunk.length)).toEqual([50, 50, 20]);

  const error = { message: 'down' };
  mockRpc.mockClear().mockResolvedValueOnce({ error: null }).mockResolvedValueOnce({ error });
  await expect(record('session', 'run', events)).rejects.toBe(error);
  expect(mockRpc).toHaveBeenCalledTimes(2);
});

describe('what a guest looked at', () => {
  test.each([
    ['{', []],
    ['{"a":1}', []],
    [JSON.stringify(['a', 7, '', 'x'.repeat(65), 'b']), ['a', 'b']],
  ])('stored as %s reads as %j', async (text, ids) => {
    expect(await (await start({ [VIEWED_KEY]: text })).recentListingIds()).toEqual(ids);
  });

  test('is the newest forty, each once', async () => {
    const app = await start();
    const ids = Array.from({ length: 41 }, (_, index) => `id${index}`);
    await Promise.all([...ids, 'id5', ''].map(app.rememberViewedListing));
    const others = ids.slice(1).filter((id) => id !== 'id5');
    expect(JSON.parse((await app.store.getItem(VIEWED_KEY))!)).toEqual([
      'id5',
      ...others.reverse(),
    ]);
  });

  test('is kept until it has been handed over', async () => {
    const app = await start({ [VIEWED_KEY]: '["b","a"]', [SESSION_KEY]: 'mine' });
    mockRpc.mockResolvedValueOnce({ error: { message: 'down' } });
    await expect(app.flushGuestSignals()).rejects.toBeDefined();
    await app.flushGuestSignals();
    await app.flushGuestSignals();

    expect(mockRpc).toHaveBeenCalledTimes(2);
    const view = { event_type: 'detail_view', source: 'guest_history' };
    expect(mockRpc).toHaveBeenLastCalledWith('record_recommendation_events', {
      p_session_id: 'mine',
      p_request_id: 'mine',
      p_events: ['b', 'a'].map((listing_id) => ({ listing_id, ...view })),
    });
    expect(await app.store.getItem(VIEWED_KEY)).toBeNull();
  });
});
