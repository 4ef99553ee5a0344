export const TRANSLATION_NOTE =
  'This English text is a translation for your convenience. The Spanish version is the binding one.';
