import { supabase } from '@/data/backend';
import { fetchWithin, TIME_LIMITS_MS } from '@/data/backend/time-limit';

import { deleteMediaObjects } from './delete';
import {
  MAX_LISTING_PHOTOS,
  PROFILE_BACKGROUND_ASPECT_RATIO,
  type LocalImage,
} from './local-image';
import type { PhotoShape } from './photo-shape';
import { readPhoto, renderPhoto, type EncodedPhoto, type RenderedPhoto } from './render-photo';

const LISTING_PHOTO_SIDE = 1600;
const CHAT_IMAGE_SIDE = 1280;
const ANALYSIS_WIDTH = 640;
const QUALITY = 0.8;
const REDUCED_QUALITY = 0.62;

export type UploadedPhoto = { path: string; width: number; height: number };

async function withRendering<Result>(
  image: LocalImage,
  shape: PhotoShape,
  run: (photo: RenderedPhoto) => Promise<Result>,
): Promise<Result> {
  const photo = await renderPhoto(image, shape);
  try {
    return await run(photo);
  } finally {
    photo.release();
  }
}

const compress = (image: LocalImage, longestSide: number) =>
  withRendering(image, { longestSide }, (photo) => photo.encode(QUALITY));

function prepareListingPhoto(image: LocalImage): Promise<EncodedPhoto> {
  const isReady =
    image.encoded?.format === 'jpeg' &&
    image.width > 0 &&
    image.height > 0 &&
    Math.max(image.width, image.height) <= LISTING_PHOTO_SIDE;
  return isReady ? readPhoto(image) : compress(image, LISTING_PHOTO_SIDE);
}

const prepareWithin = (image: LocalImage, shape: PhotoShape, maxBytes: number, error: string) =>
  withRendering(image, shape, async (photo) => {
    for (const quality of [QUALITY, REDUCED_QUALITY]) {
      const encoded = await photo.encode(quality);
      if (encoded.size <= maxBytes) return encoded;
    }
    throw new Error(error);
  });

const prepareAvatarForUpload = (image: LocalImage) =>
  prepareWithin(image, { aspectRatio: 1, width: 512 }, 1_048_576, 'avatar_image_too_large');

const prepareProfileBackgroundForUpload = (image: LocalImage) =>
  prepareWithin(
    image,
    { aspectRatio: PROFILE_BACKGROUND_ASPECT_RATIO, width: 1600 },
    5_242_880,
    'profile_background_image_too_large',
  );

type Upload = {
  /** The server function that gives the address to send the photo to. */
  sign: string;
  owner?: Record<string, string>;
  /** What the error says, before the status. */
  failure: string;
  bucket?: 'listing' | 'chat';
  waitsForDeletion?: boolean;
};

/** Stores the photo and answers its path. */
async function upload(
  photo: EncodedPhoto,
  { sign, owner, failure, bucket = 'listing', waitsForDeletion = true }: Upload,
): Promise<string> {
  const { data, error } = await supabase.functions.invoke<{ url: string; path: string }>(sign, {
    body: { ...owner, size: photo.size },
  });
  if (error) throw error;
  if (!data) throw new Error(`${sign} returned no data`);
  try {
    const { ok, status } = await fetchWithin(TIME_LIMITS_MS.upload, data.url, {
      method: 'PUT',
      headers: {
        'Content-Type': 'image/jpeg',
        'Cache-Control': 'public, max-age=31536000, immutable',
      },
      body: photo.body,
    });
    if (!ok) throw new Error(`${failure}: ${status}`);
    return data.path;
  } catch (uploadError) {
    // The file may have arrived although the answer didn't.
    const deletion = deleteMediaObjects(bucket, [data.path]);
    if (waitsForDeletion) await deletion;
    throw uploadError;
  }
}

export async function uploadListingPhoto(
  image: LocalImage,
  listingId: string,
): Promise<UploadedPhoto> {
  const photo = await prepareListingPhoto(image);
  const path = await upload(photo, {
    sign: 'sign-photo-upload',
    owner: { listing_id: listingId },
    failure: 'photo upload failed',
    waitsForDeletion: false,
  });
  return { path, width: photo.width, height: photo.height };
}

export async function uploadReviewPhoto(image: LocalImage, saleId: string): Promise<UploadedPhoto> {
  const photo = await prepareListingPhoto(image);
  const path = await upload(photo, {
    sign: 'sign-review-photo-upload',
    owner: { sale_id: saleId },
    failure: 'review photo upload failed',
  });
  return { path, width: photo.width, height: photo.height };
}

export const uploadAvatar = async (image: LocalImage): Promise<string> =>
  upload(await prepareAvatarForUpload(image), {
    sign: 'sign-avatar-upload',
    failure: 'avatar upload failed',
  });

export const uploadProfileBackground = async (image: LocalImage): Promise<string> =>
  upload(await prepareProfileBackgroundForUpload(image), {
    sign: 'sign-avatar-upload',
    owner: { kind: 'background' },
    failure: 'profile background upload failed',
  });

export async function uploadChatImage(
  image: LocalImage,
  conversationId: string,
): Promise<UploadedPhoto & { sizeBytes: number }> {
  const photo = await compress(image, CHAT_IMAGE_SIDE);
  const path = await upload(photo, {
    sign: 'sign-message-image-upload',
    owner: { conversation_id: conversationId },
    failure: 'chat image upload failed',
    bucket: 'chat',
  });
  return { path, width: photo.width, height: photo.height, sizeBytes: photo.size };
}

export type AnalysisPayload = { image_base64: string; mime_type: 'image/jpeg' };

const analysed = new Map<string, Promise<AnalysisPayload>>();

async function encodeForAnalysis(image: LocalImage): Promise<AnalysisPayload> {
  const text = await withRendering(image, { widest: ANALYSIS_WIDTH }, (photo) =>
    photo.encodeAsBase64(QUALITY),
  );
  if (!text) throw new Error('image_base64_failed');
  return { image_base64: text, mime_type: 'image/jpeg' };
}

/** The small copy that the AI functions look at; made once for each of the latest photos. */
export function prepareListingPhotoForAnalysis(image: LocalImage): Promise<AnalysisPayload> {
  const key = [image.uri, image.width, image.height].join('|');
  const known = analysed.get(key);
  if (known) return known;

  const payload = encodeForAnalysis(image);
  analysed.set(key, payload);
  payload.catch(() => {
    if (analysed.get(key) === payload) analysed.delete(key);
  });
  const [oldest] = analysed.keys();
  if (analysed.size > MAX_LISTING_PHOTOS && oldest !== undefined) analysed.delete(oldest);
  return payload;
}
