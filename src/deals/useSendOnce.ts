import { useRef } from 'react';

/** Wraps a write so that a second tap, which sends the same again, shares the first one's call. */
export function useSendOnce<Values, Answer>(send: (values: Values) => Promise<Answer>) {
  const last = useRef<{ key: string; call: Promise<Answer> }>(null);
  return (values: Values) => {
    const key = JSON.stringify(values);
    if (last.current?.key === key) return last.current.call;
    const call = send(values);
    last.current = { key, call };
    call.catch(() => (last.current = null));
    return call;
  };
}
