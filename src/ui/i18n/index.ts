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
const translatorFor =
  (of: Language): Translate =>
  (key, values) =>
    lookUp(of, key, values);
const translators = { 'es-MX': translatorFor('es-MX'), en: translatorFor('en') };
let language = resolveDeviceLanguage();
let day = new Date().toDateString();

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
  /** Texts say "today" and "yesterday", so views draw theirs anew once another day has begun. */
  followDay() {
    const today = new Date().toDateString();
    if (today === day) return;
    day = today;
    translators[language] = translatorFor(language);
    listeners.forEach((listener) => listener());
  },
};

export default Localisation;

function subscribe(listener: () => void) {
  listeners.add(listener);
  return () => listeners.delete(listener);
}

const readTranslator = () => translators[language];

/** The translate function and the current language; the view follows a change of language. */
export function useTranslate() {
  const translate = useSyncExternalStore(subscribe, readTranslator, readTranslator);
  return { translate, language };
}
