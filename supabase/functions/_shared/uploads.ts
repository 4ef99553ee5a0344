import type { Bucket, Caller } from './backend.ts';
import { callProcedure, signUpload, useQuota } from './backend.ts';
import type { Body } from './serve.ts';
import { Refusal } from './refusal.ts';

const MAX_BYTES = 10 * 1024 * 1024;
const MAX_PROFILE_BYTES: Partial<Record<string, number>> = { avatar: 1_048_576, cover: 5_242_880 };
const UUID = '[0-9a-f]{8}(?:-[0-9a-f]{4}){3}-[0-9a-f]{12}';

export function readId(body: Body, name: string): string {
  const id = body[name];
  if (typeof id !== 'string' || !new RegExp(`^${UUID}$`).test(id)) {
    throw new Refusal(400, 'invalid_input');
  }
  return id;
}

/** How large a photo may be, by the first part of its path. */
export const maxBytes = (path: string) => MAX_PROFILE_BYTES[path.split('/')[0]!] ?? MAX_BYTES;

export function checkSize(size: unknown, maximum = MAX_BYTES) {
  if (!Number.isInteger(size) || (size as number) < 1) throw new Refusal(400, 'invalid_input');
  if ((size as number) > maximum) throw new Refusal(413, 'image_too_large');
}

/** A signed address for a new photo in this folder. */
export async function signNewPhoto(caller: Caller, bucket: Bucket, folder: string) {
  await useQuota(caller, 'upload');
  const path = `${folder}/${crypto.randomUUID()}.jpg`;
  await callProcedure('svc_note_upload', { p_bucket: bucket, p_path: path });
  return signUpload(bucket, path);
}

const ownedPaths: Record<Bucket, RegExp> = {
  'listing-photos': new RegExp(
    `^(?:(?:listing|review)/(${UUID})/${UUID}|(?:avatar|cover)/(${UUID}))/${UUID}\\.jpg$`,
  ),
  'chat-images': new RegExp(`^${UUID}/(${UUID})/${UUID}\\.jpg$`),
};

/** Whose photo a path names; null when it is no photo's path at all. */
export function photoOwner(bucket: Bucket, path: string): string | null {
  const match = path.match(ownedPaths[bucket]);
  return match?.[1] ?? match?.[2] ?? null;
}
