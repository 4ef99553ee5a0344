import { useEffect, useState } from 'react';

/** Whole seconds that fall to 0. They go on falling while the person reads the mail elsewhere. */
export function useCountdown(initialSeconds = 0) {
  const [endsAt, setEndsAt] = useState(() => Date.now() + initialSeconds * 1000);
  const [seconds, setSeconds] = useState(initialSeconds);

  useEffect(() => {
    if (seconds <= 0) return;
    const timer = setTimeout(
      () => setSeconds(Math.max(0, Math.round((endsAt - Date.now()) / 1000))),
      1000,
    );
    return () => clearTimeout(timer);
  }, [seconds, endsAt]);

  function start(from: number) {
    setEndsAt(Date.now() + from * 1000);
    setSeconds(from);
  }

  return { seconds, start };
}
