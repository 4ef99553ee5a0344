import { useEffect, useEffectEvent, useState } from 'react';
import { AppState } from 'react-native';

/**
 * The time, read again only when `msUntilChange` says that something shown changes (null: never),
 * and whenever `subject`, which stands for what that depends on, is another.
 */
export function useClock(subject: string, msUntilChange: (now: number) => number | null) {
  const [now, setNow] = useState(Date.now);
  const nextChange = useEffectEvent((time: number) => msUntilChange(time));

  useEffect(() => {
    let timer = setTimeout(tick, 0);
    function tick() {
      clearTimeout(timer);
      const time = Date.now();
      setNow(time);
      const delayMs = nextChange(time);
      if (delayMs !== null) timer = setTimeout(tick, delayMs);
    }
    // Timers stand still while the device sleeps.
    const wakings = AppState.addEventListener('change', (state) => state === 'active' && tick());
    return () => {
      clearTimeout(timer);
      wakings.remove();
    };
  }, [subject]);

  return now;
}
