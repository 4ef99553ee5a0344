import { useEffect, useState } from 'react';

/** Whole seconds that fall to 0. They go on falling while the person reads the mail elsewhere. */
export function useCountdown(initialSeconds = 0) {
  const [endsAt, setEndsAt] = useState(() => Date.now() + initialSeconds * 1000);
  const [seconds, setSeconds] = useState(initialSeconds);
  const isRunning = seconds > 0;

  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(
      () => setSeconds(Math.max(0, Math.round((endsAt - Date.now()) / 1000))),
      1000,
    );
    return () => clearInterval(timer);
  }, [isRunning, endsAt]);

  function start(from: number) {
    setEndsAt(Date.now() + from * 1000);
    setSeconds(from);
  }

  return { seconds, start };
}
