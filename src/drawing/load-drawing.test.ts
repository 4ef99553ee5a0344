import { loadDrawing } from './load-drawing.web';

jest.mock('@shopify/react-native-skia/lib/module/web/LoadSkiaWeb', () => ({
  LoadSkiaWeb: jest.fn(async () => {}),
}));

/** Sends a part every fifteen seconds; after the last one a stalled answer is silent. */
function answerWith(parts: number, isStalled: boolean) {
  const read = () =>
    new Promise((resolve) => {
      if (parts > 0) setTimeout(resolve, 15_000, { value: new Uint8Array([parts]) });
      else if (!isStalled) resolve({ done: true });
      parts -= 1;
    });
  globalThis.fetch = jest.fn(async (_address, init) => {
    const aborted = new Promise((_resolve, reject) =>
      init!.signal!.addEventListener('abort', () => reject(new Error('aborted'))),
    );
    const reader = { read: () => Promise.race([read(), aborted]) };
    return { ok: true, body: { getReader: () => reader } } as unknown as Response;
  });
}

test('the drawing engine may take minutes, but a stalled one fails and is fetched anew', async () => {
  jest.useFakeTimers();
  // A phone's can't hold bytes, and neither loads the engine this way.
  globalThis.Blob = jest.requireActual('node:buffer').Blob;
  URL.createObjectURL = () => 'blob:engine';
  URL.revokeObjectURL = () => {};
  const outcomes: string[] = [];
  const load = () =>
    loadDrawing().then(
      () => outcomes.push('loaded'),
      () => outcomes.push('failed'),
    );

  answerWith(3, true);
  void load();
  await jest.advanceTimersByTimeAsync(60_000);
  expect(outcomes).toEqual([]);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(outcomes).toEqual(['failed']);

  answerWith(20, false);
  void load();
  await jest.advanceTimersByTimeAsync(320_000);
  expect(outcomes).toEqual(['failed', 'loaded']);
});
