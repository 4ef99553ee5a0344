import * as en from './en';
import * as es from './es';
import type { LegalDocument } from './legal-document';

export type DocumentKey = keyof typeof es;

/** The document in the language of the interface. */
export const documentFor = (key: DocumentKey, language: string): LegalDocument =>
  (language.startsWith('en') ? en : es)[key];
