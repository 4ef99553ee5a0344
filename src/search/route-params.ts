import { cutText } from './cut-text';

/** The parameters of a search's address. Anybody can write one, so each is read with care. */
export type SearchParams = Partial<Record<string, string>>;

/** As much of a text as a saved search can hold. */
const MAX_TEXT_LENGTH = 500;

/** The backend's ids are positive 32-bit numbers, and it refuses any other. */
const MAX_ID = 2 ** 31 - 1;

/** What no text in the database can hold: the null character, and half of a surrogate pair. */
const UNSTORABLE = /[\0\ud800-\udfff]/gu;

/** Every parameter as one text that the backend takes; of a repeated one, the first. */
export function readSearchParams(params: object = {}): SearchParams {
  return Object.fromEntries(
    Object.entries(params).map(([name, value]) => {
      const [text] = [value].flat();
      if (typeof text !== 'string') return [name, undefined];
      return [name, cutText(text.replace(UNSTORABLE, '').trim(), MAX_TEXT_LENGTH).trim()];
    }),
  );
}

export function idParam(text?: string): number | null {
  const id = Number(text);
  return Number.isInteger(id) && id > 0 && id <= MAX_ID ? id : null;
}

/** Only what the device's own pickers answer: a link must not make the app call another server. */
export const devicePhotoParam = (uri?: string) =>
  uri && /^(blob:|file:\/\/\/|content:\/\/|ph:\/\/)/.test(uri) ? uri : undefined;
