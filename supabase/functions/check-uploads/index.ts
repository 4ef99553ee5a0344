import type { StoredFile } from '../_shared/backend.ts';
import { callProcedure, deleteFiles, signDownloads } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';
import { maxBytes } from '../_shared/uploads.ts';
import { readJpegSize } from './jpeg.ts';

type Upload = StoredFile & { id: string; bytes: number | null };

const MAX_FILES = 1000;
const FILES_AT_ONCE = 20;
/** The app sends 1,600 pixels at most. A small file can hold so many that it fills a phone's memory. */
const MAX_SIDE = 2000;
const HEADER_BYTES = 131_072;

/** Deletes what no app could have sent, also where a row names it already. */
serveForService(async () => {
  const uploads = await callProcedure<Upload[]>('svc_unchecked_uploads', { p_limit: MAX_FILES });
  let deleted = 0;
  for (let start = 0; start < uploads.length; start += FILES_AT_ONCE) {
    const accepted: string[] = [];
    const check = async (upload: Upload) => {
      if (await mayBeFromApp(upload)) return accepted.push(upload.id);
      await deleteFiles(upload.bucket, [upload.path]);
      deleted += 1;
    };
    // One that can't be read has its turn again with the next call, and holds up no other.
    const group = uploads.slice(start, start + FILES_AT_ONCE);
    await Promise.all(group.map((upload) => check(upload).catch(console.error)));
    await callProcedure('svc_accept_uploads', { p_ids: accepted });
  }
  return { deleted };
});

async function mayBeFromApp({ bucket, path, bytes }: Upload): Promise<boolean> {
  if (bytes !== null && bytes > maxBytes(path)) return false;
  const { [path]: address } = await signDownloads(bucket, [path], 60);
  if (!address) return true; // deleted meanwhile
  const size = readJpegSize(await readBeginning(address));
  return size !== null && size.every((side) => side > 0 && side <= MAX_SIDE);
}

/** Not by asking for a range, which storage refuses for an empty file. */
async function readBeginning(address: string): Promise<Uint8Array> {
  const answer = await fetch(address);
  if (!answer.ok) {
    await answer.body?.cancel();
    throw new Error(`Storage answered ${answer.status}`);
  }
  const bytes = new Uint8Array(HEADER_BYTES);
  let length = 0;
  for await (const chunk of answer.body ?? []) {
    const part = chunk.subarray(0, HEADER_BYTES - length);
    bytes.set(part, length);
    length += part.length;
    if (length === HEADER_BYTES) break;
  }
  return bytes.subarray(0, length);
}
