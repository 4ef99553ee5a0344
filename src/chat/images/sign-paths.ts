import { supabase } from '@/data/backend';
import { chunkUniqueStrings } from '@/data/chunk-strings';

const CHAT_IMAGE_SIGN_BATCH = 60;

type SignedUrls = Record<string, string | undefined>;
type Batch = { paths: string[]; urls: Promise<SignedUrls> };

const batches = new Map<string, Batch>();

async function sign(conversationId: string, paths: string[]) {
  const { data, error } = await supabase.functions.invoke<{ urls: SignedUrls }>(
    'sign-message-image-download',
    { body: { conversation_id: conversationId, paths } },
  );
  if (error) throw error;
  if (!data) throw new Error('sign-message-image-download returned no data');
  return data.urls;
}

function openBatch(conversationId: string): Batch {
  const paths: string[] = [];
  const urls = Promise.resolve().then(async (): Promise<SignedUrls> => {
    batches.delete(conversationId);
    const chunks = chunkUniqueStrings(paths, CHAT_IMAGE_SIGN_BATCH);
    const answers = await Promise.all(chunks.map((chunk) => sign(conversationId, chunk)));
    return Object.assign({}, ...answers);
  });
  const batch = { paths, urls };
  batches.set(conversationId, batch);
  return batch;
}

/** The address of a chat's photo. What is asked for in one pass is signed together. */
export async function signChatImagePath(conversationId: string, path: string) {
  const batch = batches.get(conversationId) ?? openBatch(conversationId);
  batch.paths.push(path);
  const url = (await batch.urls)[path];
  if (!url) throw new Error(`sign-message-image-download omitted ${path}`);
  return url;
}
