import type { StoredFile } from '../_shared/backend.ts';
import { callProcedure, deleteFiles, signDownloads } from '../_shared/backend.ts';
import { serveForService } from '../_shared/serve.ts';
import { readJpegSize } from './jpeg.ts';

type Upload = StoredFile & { id: string };

const BATCH = 20;
const MAX_BATCHES = 100;
/** The app sends 1,600 pixels at most. A small file can hold so many that it fills a phone's memory. */
const MAX_SIDE = 2000;
const HEADER_BYTES = 131_072;

/** Deletes what no app could have sent, also where a row names it already. */
serveForService(async () => {
  let deleted = 0;
  for (let batch = 0; batch < MAX_BATCHES; batch += 1) {
    const uploads = await callProcedure<Upload[]>('svc_unchecked_uploads', { p_limit: BATCH });
    if (uploads.length === 0) break;
    const good = await Promise.all(uploads.map(mayBeFromApp));
    for (const { bucket, path } of uploads.filter((_, index) => !good[index])) {
      await deleteFiles(bucket, [path]);
      deleted += 1;
    }
    await callProcedure('svc_accept_uploads', {
      p_ids: uploads.filter((_, index) => good[index]).map(({ id }) => id),
    });
  }
  return { deleted };
});

async function mayBeFromApp({ bucket, path }: Upload): Promise<boolean> {
  const { [path]: address } = await signDownloads(bucket, [path], 60);
  if (!address) return true; // deleted meanwhile
  const answer = await fetch(address, { headers: { Range: `bytes=0-${HEADER_BYTES - 1}` } });
  const bytes = new Uint8Array(await answer.arrayBuffer());
  const isEmpty = answer.status === 416;
  if (!answer.ok && !isEmpty) throw new Error(`Storage answered ${answer.status}`);
  const size = readJpegSize(bytes);
  return size !== null && size.every((side) => side > 0 && side <= MAX_SIDE);
}
