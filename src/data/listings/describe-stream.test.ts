import { readDescribeStream, type DescriptionProgress } from './describe-stream';

const line = (value: object) => `${JSON.stringify(value)}\n`;
const progress = line({ type: 'progress', title: ' Sofá ', description: '' });
const final = line({
  type: 'final',
  filled: true,
  title_es: ' Sofá café ',
  description_es: ' ',
  brand: 'Ikea',
});

/** The answer as a network may deliver it: cut anywhere, also inside a character. */
function stream(text: string, bytesPerChunk = 7) {
  const bytes = new TextEncoder().encode(text);
  let at = 0;
  const cancel = jest.fn();
  const body = new ReadableStream<Uint8Array>({
    pull(controller) {
      if (at >= bytes.length) return controller.close();
      controller.enqueue(bytes.slice(at, (at += bytesPerChunk)));
    },
    cancel,
  });
  return { body, cancel };
}

test.each([1, 3, 7, 1000])('reads progress and result in pieces of %d bytes', async (size) => {
  const seen: DescriptionProgress[] = [];
  const { body } = stream(progress + '\n' + final.trimEnd(), size);
  expect(await readDescribeStream(body, (step) => seen.push(step))).toEqual({
    filled: true,
    title: 'Sofá café',
    brand: 'Ikea',
  });
  expect(seen).toEqual([{ title: 'Sofá' }]);
});

test.each([
  ['nothing final', progress, 'incomplete_description_stream'],
  ['an unknown line', line({ type: 'hello' }), 'bad_description_stream'],
  ['an error', line({ type: 'error', error: 'quota_used_up' }) + final, 'quota_used_up'],
  ['an error without a text', line({ type: 'error', error: ' ' }) + final, 'description_failed'],
])('fails on %s', async (_, text, message) => {
  const { body, cancel } = stream(text + '\n'.repeat(50));
  await expect(readDescribeStream(body, () => {})).rejects.toThrow(message);
  expect(cancel).toHaveBeenCalledTimes(message.startsWith('incomplete') ? 0 : 1);
});

test('a result without a title fills nothing', async () => {
  const { body } = stream(line({ type: 'final', filled: true, title_es: ' ' }));
  expect(await readDescribeStream(body, () => {})).toEqual({ filled: false });
});
