import { useState } from 'react';

/** What a field's editor holds. It follows the stored value for as long as the person has no other in mind. */
export function useDraft<Value>(
  stored: Value,
  isSame: (a: Value, b: Value) => boolean = Object.is,
) {
  const [own, setOwn] = useState<{ value: Value }>();
  if (own && isSame(own.value, stored)) setOwn(undefined);
  return [own ? own.value : stored, (value: Value) => setOwn({ value })] as const;
}
