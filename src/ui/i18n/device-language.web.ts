// The library would first try out the number formats of every language that the browser names.
export const deviceLanguageCode = () => navigator.language.split('-')[0];
