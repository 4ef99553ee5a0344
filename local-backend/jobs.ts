import type { Backend } from './http';

const MINUTE_MS = 60_000;

/** What the hosted project's scheduler calls, with the same intervals. */
const JOBS = [
  { name: 'expire_offers', everyMs: 5 * MINUTE_MS },
  { name: 'settle_reviews', everyMs: 60 * MINUTE_MS },
  { name: 'drop_empty_drafts', everyMs: 60 * MINUTE_MS },
  { name: 'prune', everyMs: 24 * 60 * MINUTE_MS },
];

export function startJobs({ db, onClose }: Backend) {
  const timers = JOBS.map(({ name, everyMs }) => {
    const run = () => void db.query(`select private.${name}()`).catch(console.error);
    run();
    return setInterval(run, everyMs);
  });
  onClose(() => timers.forEach(clearInterval));
}
