export type DescriptionProgress = { title?: string; description?: string };

export type DescriptionResult =
  { filled: false } | { filled: true; title: string; description?: string; brand?: string };

type DescribeStreamLine =
  | ({ type: 'progress' } & DescriptionProgress)
  | {
      type: 'final';
      filled: boolean;
      title_es?: string;
      description_es?: string;
      brand?: string;
    }
  | { type: 'error'; error: string };

const text = (value: unknown) => (typeof value === 'string' ? value : undefined);
const filledText = (value: unknown) => text(value)?.trim() || undefined;

function parseDescribeStreamLine(line: string): DescribeStreamLine {
  const value = JSON.parse(line) as Record<string, unknown> | null;
  switch (value?.type) {
    case 'progress':
      return {
        type: 'progress',
        title: filledText(value.title),
        description: filledText(value.description),
      };
    case 'final':
      return {
        type: 'final',
        filled: value.filled === true,
        title_es: text(value.title_es),
        description_es: text(value.description_es),
        brand: text(value.brand),
      };
    case 'error':
      return { type: 'error', error: filledText(value.error) ?? 'description_failed' };
    default:
      throw new Error('bad_description_stream');
  }
}

function toDescriptionResult(
  line: Extract<DescribeStreamLine, { type: 'final' }>,
): DescriptionResult {
  const title = filledText(line.title_es);
  if (!line.filled || !title) return { filled: false };
  return {
    filled: true,
    title,
    description: filledText(line.description_es),
    brand: filledText(line.brand),
  };
}

/** Reads the answer line by line while it is being written. */
export async function readDescribeStream(
  body: ReadableStream<Uint8Array>,
  onProgress: (progress: DescriptionProgress) => void,
  signal?: AbortSignal,
): Promise<DescriptionResult> {
  const reader = body.getReader();
  const decoder = new TextDecoder();
  let result: DescriptionResult | undefined;
  let unfinished = '';

  function readLine(line: string) {
    // What had already arrived is still handed out after an abort.
    if (signal?.aborted) throw signal.reason ?? new Error('description_aborted');
    if (!line.trim()) return;
    const parsed = parseDescribeStreamLine(line.trim());
    if (parsed.type === 'error') throw new Error(parsed.error);
    if (parsed.type === 'final') result = toDescriptionResult(parsed);
    else onProgress({ title: parsed.title, description: parsed.description });
  }

  try {
    for (;;) {
      const { done, value } = await reader.read();
      unfinished += done ? decoder.decode() : decoder.decode(value, { stream: true });
      const lines = unfinished.split('\n');
      unfinished = done ? '' : (lines.pop() ?? '');
      lines.forEach(readLine);
      if (done) break;
    }
  } catch (error) {
    reader.cancel().catch(() => undefined);
    throw error;
  }
  if (!result) throw new Error('incomplete_description_stream');
  return result;
}
