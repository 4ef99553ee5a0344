import type { Body } from './serve.ts';
import { Refusal } from './refusal.ts';

const address = Deno.env.get('AI_URL');
const model = Deno.env.get('AI_MODEL') ?? '';
const key = Deno.env.get('AI_KEY');

const TIMEOUT_MS = 60_000;

/** False without a provider: the functions then answer that they found nothing. */
export const isAiAvailable = Boolean(address);

/** The photo as the address of a data URL. */
export function readPhoto({ image_base64: data, mime_type: type }: Body): string {
  if (type !== 'image/jpeg' || typeof data !== 'string' || !/^[\w+/]+=*$/.test(data)) {
    throw new Refusal(400, 'invalid_input');
  }
  return `data:image/jpeg;base64,${data}`;
}

type Question = { instructions: string; photo: string; signal: AbortSignal; stream?: boolean };

async function ask({ instructions, photo, signal, stream = false }: Question): Promise<Response> {
  const answer = await fetch(address!, {
    method: 'POST',
    signal: AbortSignal.any([signal, AbortSignal.timeout(TIMEOUT_MS)]),
    headers: {
      'Content-Type': 'application/json',
      ...(key && { Authorization: `Bearer ${key}` }),
    },
    body: JSON.stringify({
      model,
      stream,
      messages: [
        { role: 'system', content: instructions },
        { role: 'user', content: [{ type: 'image_url', image_url: { url: photo } }] },
      ],
    }),
  });
  if (answer.ok) return answer;
  await answer.body?.cancel();
  throw new Refusal(502, `ai_failed_${answer.status}`);
}

/** An answer that the instructions asked to be one JSON object; empty when it isn't. */
export async function askForObject(question: Question): Promise<Record<string, unknown>> {
  const { choices } = await (await ask(question)).json();
  const text: unknown = choices?.[0]?.message?.content;
  const object = typeof text === 'string' ? text.match(/\{[\s\S]*\}/)?.[0] : undefined;
  try {
    return object ? JSON.parse(object) : {};
  } catch {
    return {};
  }
}

/** The answer's text so far, each time it has grown. */
export async function* askForText(question: Question): AsyncGenerator<string> {
  const answer = await ask({ ...question, stream: true });
  let text = '';
  let rest = '';
  for await (const chunk of answer.body!.pipeThrough(new TextDecoderStream())) {
    const lines = (rest + chunk).split('\n');
    rest = lines.pop()!;
    for (const line of lines) {
      const data = line.match(/^data:\s*(\{.*)/)?.[1];
      const added = data && JSON.parse(data).choices?.[0]?.delta?.content;
      if (!added) continue;
      text += added;
      yield text;
    }
  }
}
