import { askForText, isAiAvailable, readPhoto } from '../_shared/ai.ts';
import { useQuota } from '../_shared/backend.ts';
import { serveForUser } from '../_shared/serve.ts';
import { readDraft } from './draft.ts';

const INSTRUCTIONS = `You write listings for a second-hand marketplace in Mexico from a photo of the item.
Write in Mexican Spanish, friendly and honest: only what the photo shows, no price, no contact details.
Answer in exactly this form and nothing else:
first line: a title of 3 to 80 characters
second line: the brand, or - when it can't be seen
from the third line on: a description of two to five short sentences
When the photo shows nothing that could be sold, answer only with -`;

const line = (value: object) => new TextEncoder().encode(`${JSON.stringify(value)}\n`);
const notFilled = { type: 'final', filled: false, title_es: '', description_es: '', brand: '' };

serveForUser(async (caller, body, request) => {
  const photo = readPhoto(body);
  if (isAiAvailable) await useQuota(caller, 'ai');
  const stop = new AbortController();
  request.signal.addEventListener('abort', () => stop.abort());

  const lines = new ReadableStream<Uint8Array>({
    async start(stream) {
      try {
        stream.enqueue(line(isAiAvailable ? await describe(stream) : notFilled));
        stream.close();
      } catch (error) {
        if (stop.signal.aborted) return;
        console.error(error);
        stream.enqueue(line({ type: 'error', error: 'description_failed' }));
        stream.close();
      }
    },
    cancel: () => stop.abort(),
  });
  return new Response(lines, { headers: { 'Content-Type': 'application/x-ndjson' } });

  async function describe(stream: ReadableStreamDefaultController<Uint8Array>) {
    let text = '';
    for await (text of askForText({ instructions: INSTRUCTIONS, photo, signal: stop.signal })) {
      const { title, description } = readDraft(text);
      if (title) stream.enqueue(line({ type: 'progress', title, description }));
    }
    const { title, brand, description } = readDraft(text);
    if (title.length < 3) return notFilled;
    return { type: 'final', filled: true, title_es: title, description_es: description, brand };
  }
});
