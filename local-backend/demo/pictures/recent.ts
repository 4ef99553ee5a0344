/** Keeps the last few answers: backdrops and objects are slow to draw and too large to keep all. */
export function keepRecent<Key, Value>(count: number, make: (key: Key) => Value) {
  const kept = new Map<string, Value>();
  return (key: Key): Value => {
    const name = JSON.stringify(key);
    const value = kept.get(name) ?? make(key);
    kept.delete(name);
    kept.set(name, value);
    if (kept.size > count) kept.delete(kept.keys().next().value!);
    return value;
  };
}
