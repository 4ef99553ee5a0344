import type { QueryClient } from '@tanstack/react-query';

import { supabase } from '@/data/backend';

import type { PresenceRow } from './rules';

const SECOND_REFETCH_MS = 2000;

/** A short name for a query key: the hash of Bernstein, 32 bits. */
export function hashKey(text: string): string {
  let hash = 5381;
  for (let at = 0; at < text.length; at++) {
    hash = Math.imul(hash, 33) ^ text.charCodeAt(at);
  }
  return (hash >>> 0).toString(36);
}

// Keeps the channels of two screens with the same people apart.
let generation = 0;

/** Writes what the backend reports about these people into the cache; the answer ends it. */
export function watchPresence(
  cache: QueryClient,
  queryKey: readonly unknown[],
  chunks: readonly string[][],
): () => void {
  const name = `user-presence:${hashKey(JSON.stringify(queryKey))}:${++generation}`;
  const subscribed = new Set<number>();
  let secondRefetch: ReturnType<typeof setTimeout> | undefined;
  let isStopped = false;

  function keep(changed: PresenceRow) {
    if (isStopped) return;
    // Ahead of the first answer, one row would pass as all that is known.
    cache.setQueryData<PresenceRow[]>(
      queryKey,
      (rows) => rows && [...rows.filter((row) => row.user_id !== changed.user_id), changed],
    );
  }
  const refetch = () => void cache.refetchQueries({ queryKey, exact: true });

  // What changed before the subscription, or while it was interrupted, was not reported.
  function handleSubscribed(chunk: number) {
    subscribed.add(chunk);
    if (isStopped || subscribed.size < chunks.length) return;
    subscribed.clear();
    clearTimeout(secondRefetch);
    refetch();
    secondRefetch = setTimeout(refetch, SECOND_REFETCH_MS);
  }

  function open(userIds: readonly string[], chunk: number) {
    const table = {
      schema: 'public',
      table: 'user_presence',
      filter: `user_id=in.(${userIds.join(',')})`,
    };
    return supabase
      .channel(`${name}:${chunk}`)
      .on<PresenceRow>('postgres_changes', { ...table, event: 'INSERT' }, (change) =>
        keep(change.new),
      )
      .on<PresenceRow>('postgres_changes', { ...table, event: 'UPDATE' }, (change) =>
        keep(change.new),
      )
      .subscribe((status) => {
        if (status === 'SUBSCRIBED') handleSubscribed(chunk);
      });
  }
  // Joined without a member's token, a feed would hear what a guest may. Until then, polling does.
  const opening = supabase.auth.getSession().then(
    () => (isStopped ? [] : chunks.map(open)),
    () => [],
  );

  return () => {
    isStopped = true;
    clearTimeout(secondRefetch);
    void opening.then((channels) => channels.forEach((each) => supabase.removeChannel(each)));
  };
}
