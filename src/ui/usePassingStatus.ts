import { useEffect, useState } from 'react';

const SHOWN_MS = 3000;

/** A short word on how an action ended. */
export type Status = { text: string; failed: boolean };

/** A status that clears itself; each new one is shown for the whole time. */
export function usePassingStatus() {
  const [status, showStatus] = useState<Status | null>(null);

  useEffect(() => {
    if (!status) return;
    const timer = setTimeout(() => showStatus(null), SHOWN_MS);
    return () => clearTimeout(timer);
  }, [status]);

  return { status, showStatus };
}
