/** The browser asks before a reload, or leaving the site, takes what is unsaved. Answers how to stop that. */
export function warnBeforeUnload(isUnsaved: () => boolean = () => true) {
  if (process.env.EXPO_OS !== 'web') return () => {};
  const warn = (event: Event) => isUnsaved() && event.preventDefault();
  window.addEventListener('beforeunload', warn);
  return () => window.removeEventListener('beforeunload', warn);
}
