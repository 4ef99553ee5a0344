import type { LocalImage } from '@/data/media/local-image';
import type { UploadedPhoto } from '@/data/media/upload';

export type UploadStatus = 'queued' | 'uploading' | 'done' | 'failed';

export type UploadRecord = {
  photo: LocalImage;
  status: UploadStatus;
  result?: UploadedPhoto;
  attempts: number;
  error?: unknown;
  /** Resolves when nothing more will happen to the photo. */
  settled: Promise<void>;
  finish: () => void;
};

export type UploadProgress = {
  done: number;
  /** Failed photos included. */
  total: number;
  active: boolean;
  /** By the photo's `uri`. */
  statuses: Readonly<Record<string, UploadStatus>>;
};

export const progressOf = (records: readonly UploadRecord[]): UploadProgress => ({
  done: records.filter(({ status }) => status === 'done').length,
  total: records.length,
  active: records.some(({ status }) => status === 'queued' || status === 'uploading'),
  statuses: Object.fromEntries(records.map(({ photo, status }) => [photo.uri, status])),
});

export const NO_UPLOADS = progressOf([]);

/** A photo that is stored already counts as done. */
export function createUploadRecord(photo: LocalImage): UploadRecord {
  let finish = () => {};
  const settled = new Promise<void>((resolve) => (finish = resolve));
  const record = { photo, attempts: 0, settled, finish };
  const { storagePath: path, width, height } = photo;
  if (!path) return { ...record, status: 'queued' };
  finish();
  return { ...record, status: 'done', result: { path, width, height } };
}

export const storedPaths = (records: readonly UploadRecord[]) =>
  records.flatMap(({ result }) => result?.path ?? []);
