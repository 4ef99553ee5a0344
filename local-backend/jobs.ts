import { SECRET_KEY, type Backend } from './http';

const MINUTE_MS = 60_000;

/** What the hosted project's scheduler calls, with the same intervals. */
export const JOBS = [
  { name: 'tell_listing_news', everyMs: 5_000 },
  { name: 'expire_offers', everyMs: 5 * MINUTE_MS },
  { name: 'settle_reviews', everyMs: 60 * MINUTE_MS },
  { name: 'drop_empty_drafts', everyMs: 60 * MINUTE_MS },
  { name: 'drop_unproven_accounts', everyMs: 10 * MINUTE_MS },
  { name: 'prune', everyMs: 24 * 60 * MINUTE_MS },
];

export async function startJobs(backend: Backend) {
  const { db, onClose } = backend;
  const timers = JOBS.map(({ name, everyMs }) => {
    const run = () => void db.query(`select private.${name}()`).catch(console.error);
    run();
    return setInterval(run, everyMs);
  });
  // Development sends nothing to real phones unless a relay is named.
  if (process.env.PUSH_URL) timers.push(await startPushes(backend));
  onClose(() => timers.forEach(clearInterval));
}

/** New pushes go out at once; the timer repeats what failed. */
async function startPushes({ db, url }: Backend) {
  await db.exec(`
    create or replace function local_backend.announce_push() returns trigger language plpgsql
      as $$ begin notify new_pushes; return null; end $$;
    create or replace trigger announce_push after insert on private.push_outbox
      for each statement execute function local_backend.announce_push();`);
  const send = () => {
    const headers = { apikey: SECRET_KEY };
    fetch(`${url}/functions/v1/send-push`, { method: 'POST', headers }).catch(console.error);
  };
  await db.listen('new_pushes', send);
  return setInterval(send, MINUTE_MS);
}
