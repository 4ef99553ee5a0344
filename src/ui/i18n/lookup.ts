import { en } from './en';
import { es } from './es';

export const SUPPORTED_LANGUAGES = ['es-MX', 'en'] as const;
export type Language = (typeof SUPPORTED_LANGUAGES)[number];
export const DEFAULT_LANGUAGE: Language = 'es-MX';

type WithoutSuffix<Key> = Key extends
  | `${infer Base}_one`
  | `${infer Base}_other`
  | `${infer Base}_actioned`
  | `${infer Base}_reviewed`
  | `${infer Base}_granted`
  | `${infer Base}_denied`
  | `${infer Base}_indefinite`
  ? Base
  : Key;

/** Every text that can be asked for: plural and context forms go by their base name. */
export type TextKey = WithoutSuffix<keyof typeof en>;

export type TextValues = {
  /** Chooses the plural form; also a placeholder. */
  count?: number;
  /** Chooses a variant of the text, such as the outcome of an appeal. */
  context?: string;
  [name: string]: string | number | null | undefined;
};

const tables: Record<Language, Readonly<Record<string, string>>> = { 'es-MX': es, en };

function candidates(key: string, { count, context }: TextValues) {
  const plural = count === undefined ? null : count === 1 ? '_one' : '_other';
  const keys: string[] = [];
  if (context && plural) keys.push(`${key}_${context}${plural}`);
  if (context) keys.push(`${key}_${context}`);
  if (plural) keys.push(key + plural);
  return [...keys, key];
}

function find(language: Language, keys: string[]) {
  const table = tables[language];
  const key = keys.find((candidate) => Object.hasOwn(table, candidate));
  return key === undefined ? undefined : table[key];
}

/** Texts are often asked for with words from the server, so an unknown key gives an empty text. */
export function lookUp(language: Language, key: string, values: TextValues = {}) {
  const keys = candidates(key, values);
  const text = find(language, keys) ?? find(DEFAULT_LANGUAGE, keys) ?? '';
  return text.replace(/\{\{(\w+)\}\}/g, (_, name: string) =>
    Object.hasOwn(values, name) ? String(values[name] ?? '') : '',
  );
}
