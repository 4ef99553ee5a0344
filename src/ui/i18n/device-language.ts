import { getLocales } from 'expo-localization';

export const deviceLanguageCode = () => getLocales()[0]?.languageCode;
