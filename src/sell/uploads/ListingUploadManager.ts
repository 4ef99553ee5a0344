import type { ListingUploads, PhotoRowInput } from '@/data/listings/save';
import { deleteMediaObjects } from '@/data/media/delete';
import { MAX_LISTING_PHOTOS, type LocalImage } from '@/data/media/local-image';
import { uploadListingPhoto, type UploadedPhoto } from '@/data/media/upload';
import { newUuid } from '@/data/uuid';

import { abandonDraft, insertDraft } from './draft-row';
import {
  createUploadRecord,
  NO_UPLOADS,
  progressOf,
  storedPaths,
  type UploadProgress,
  type UploadRecord,
} from './upload-records';

const UPLOADS_AT_ONCE = 3;
const MAX_ATTEMPTS = 3;
const FIRST_RETRY_MS = 600;

const counted = (photos: LocalImage[]) => photos.slice(0, MAX_LISTING_PHOTOS);

/** Uploads the photos of a new listing while its form is being filled in. One for each visit. */
export class ListingUploadManager implements ListingUploads {
  private records = new Map<string, UploadRecord>();
  private listeners = new Set<() => void>();
  private snapshot = NO_UPLOADS;
  private signature = '';
  /** One until the seller deletes it: however often the row is asked for, there is never a second. */
  private draftId = newUuid();
  private draftPromise?: Promise<string>;
  /** Ends with the latest request for the row, which may exist whatever the answer was. */
  private draftRequest?: Promise<unknown>;
  /** Also counts the uploads of photos that were taken out meanwhile. */
  private running = 0;
  private disposed = false;
  private saves = 0;
  /** What was asked for while a save ran. */
  private afterSaves?: LocalImage[] | 'discard';

  constructor(private userId: string | null = null) {}

  setUserId = (userId: string | null) => {
    this.userId = userId;
  };

  subscribe = (listener: () => void) => {
    this.listeners.add(listener);
    return () => void this.listeners.delete(listener);
  };

  /** The same object until something changes. */
  getSnapshot = (): UploadProgress => this.snapshot;

  /** The id of the draft row that the photos belong to; the row is made on first use. */
  ensureDraftListing = (): Promise<string> => {
    if (this.draftPromise) return this.draftPromise;
    const draft = insertDraft(this.draftId, this.userId);
    this.draftPromise = draft;
    this.draftRequest = draft.catch(() => {
      if (this.draftPromise === draft) this.draftPromise = undefined;
    });
    return draft;
  };

  /** Takes the form's whole list: new photos are uploaded, those no longer in it are deleted. */
  enqueue = (photos: LocalImage[]) => {
    if (this.saves === 0) this.match(photos);
    else if (this.afterSaves !== 'discard') this.afterSaves = photos;
  };

  /** A save owns the uploads until it ends: a new list, and giving up, wait for it. */
  during = async <Result>(save: () => Promise<Result>): Promise<Result> => {
    this.saves += 1;
    try {
      return await save();
    } finally {
      this.saves -= 1;
      const waiting = this.afterSaves;
      this.afterSaves = undefined;
      if (waiting === 'discard') this.discard();
      else if (waiting) this.enqueue(waiting);
    }
  };

  /** The photos stored so far; positions may have gaps. */
  uploadedRows = (photos: LocalImage[]): PhotoRowInput[] =>
    counted(photos).flatMap(({ uri }, position) => {
      const stored = this.records.get(uri)?.result;
      if (!stored) return [];
      const size = { width: stored.width || null, height: stored.height || null };
      return [{ storage_path: stored.path, ...size, sort_order: position }];
    });

  /** A row for every photo, or the first failure in photo order. What had failed is tried anew. */
  settle = async (photos: LocalImage[]): Promise<PhotoRowInput[]> => {
    this.drop(({ status }) => status === 'failed');
    this.match(photos);
    const records = counted(photos).flatMap(({ uri }) => this.records.get(uri) ?? []);
    await Promise.all(records.map(({ settled }) => settled));
    const rows = this.uploadedRows(photos);
    if (rows.length === counted(photos).length) return rows;
    const failed = records.find(({ status }) => status === 'failed');
    throw failed?.error ?? new Error('photo_upload_failed');
  };

  /** Gives the listing up: its draft row and its photos are deleted. */
  discard = () => {
    if (this.saves > 0) this.afterSaves = 'discard';
    if (this.saves > 0 || this.disposed) return;
    this.disposed = true;
    const paths = storedPaths(this.drop());
    this.publishSnapshot();
    void this.draftRequest?.then(() => abandonDraft(this.draftId, paths));
  };

  /** Hands the draft row and its photos over: nothing deletes them any more. */
  release = () => {
    this.disposed = true;
    this.drop();
  };

  /** Starts over. A row that the seller has deleted is never written again: the next has another id. */
  reset = (isDeleted: boolean) => {
    if (isDeleted) this.draftId = newUuid();
    this.disposed = false;
    this.drop();
    this.draftPromise = undefined;
    this.draftRequest = undefined;
    this.publishSnapshot();
  };

  private match(photos: LocalImage[]) {
    if (this.disposed) return;
    const wanted = counted(photos);
    const dropped = this.drop(({ photo }) => !wanted.some(({ uri }) => uri === photo.uri));
    void deleteMediaObjects('listing', storedPaths(dropped));
    for (const photo of wanted) {
      if (!this.records.has(photo.uri)) this.records.set(photo.uri, createUploadRecord(photo));
    }
    this.pump();
  }

  private drop(isDropped: (record: UploadRecord) => boolean = () => true) {
    const dropped = [...this.records.values()].filter(isDropped);
    for (const record of dropped) {
      this.records.delete(record.photo.uri);
      // Its upload will never start, and somebody may be waiting for it.
      if (record.status === 'queued') record.finish();
    }
    return dropped;
  }

  // A photo that was taken out and put in again has a new record.
  private isWanted = (record: UploadRecord) => this.records.get(record.photo.uri) === record;

  private publishSnapshot() {
    const records = [...this.records.values()];
    const signature = records.map(({ photo, status }) => `${photo.uri}:${status}`).join('|');
    if (signature === this.signature) return;
    this.signature = signature;
    this.snapshot = progressOf(records);
    this.listeners.forEach((listener) => listener());
  }

  private pump() {
    if (this.disposed) return;
    for (const record of this.records.values()) {
      if (record.status === 'queued' && this.running < UPLOADS_AT_ONCE) void this.run(record);
    }
    this.publishSnapshot();
  }

  private async run(record: UploadRecord) {
    record.status = 'uploading';
    this.running += 1;
    try {
      const stored = await this.upload(record, await this.ensureDraftListing());
      if (this.isWanted(record)) record.result = stored;
      else if (stored) void deleteMediaObjects('listing', [stored.path]);
      record.status = 'done';
    } catch (error) {
      record.status = 'failed';
      record.error = error;
    }
    record.finish();
    this.running -= 1;
    this.pump();
  }

  /** Gives nothing for a photo that was taken out before it could be sent. */
  private async upload(record: UploadRecord, draftId: string): Promise<UploadedPhoto | undefined> {
    while (this.isWanted(record)) {
      record.attempts += 1;
      try {
        return await uploadListingPhoto(record.photo, draftId);
      } catch (error) {
        if (record.attempts === MAX_ATTEMPTS) throw error;
      }
      const delayMs = FIRST_RETRY_MS * 2 ** (record.attempts - 1);
      await new Promise((resolve) => setTimeout(resolve, delayMs));
    }
    return undefined;
  }
}
