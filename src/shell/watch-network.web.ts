export function watchNetwork(report: (isOnline: boolean) => void) {
  const listening = new AbortController();
  const tell = () => report(navigator.onLine);
  window.addEventListener('online', tell, { signal: listening.signal });
  window.addEventListener('offline', tell, { signal: listening.signal });
  tell();
  return () => listening.abort();
}
