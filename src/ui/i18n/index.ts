import { useSyncExternalStore } from 'react';

import { deviceLanguageCode } from './device-language';
import { DEFAULT_LANGUAGE, lookUp, type Language, type TextKey, type TextValues } from './lookup';

export { SUPPORTED_LANGUAGES } from './lookup';
export type { Language, TextKey, TextValues } from './lookup';

export type Translate = (key: TextKey, values?: TextValues) => string;

export function resolveDeviceLanguage(): Language {
  return deviceLanguageCode()?.toLowerCase() === 'en' ? 'en' : DEFAULT_LANGUAGE;
}

const listeners = new Set<() => void>();
const translators: Record<Language, Translate> = {
  'es-MX': (key, values) => lookUp('es-MX', key, values),
  en: (key, values) => lookUp('en', key, values),
};
let language = resolveDeviceLanguage();

export const translatorOf = (of: Language) => translators[of];

/** For code that runs outside of views: what a view reads here stays as it was first drawn. */
const Localisation = {
  get language() {
    return language;
  },
  translate: ((key, values) => translators[language](key, values)) as Translate,
  setLanguage(next: Language) {
    language = next;
    listeners.forEach((listener) => listener());
  },
};

export default Localisation;

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

/** The translate function and the current language; the view follows a change of language. */
export function useTranslate() {
  const current = useSyncExternalStore(
    subscribe,
    () => language,
    () => language,
  );
  return { translate: translators[current], language: current };
}
