import { setImmediate } from 'node:timers/promises';

/** Times are hours before the moment at which the demo data is opened. */
export const MINUTE = 1 / 60;
export const DAY = 24;

const HOURS_OF: Record<string, number> = { m: MINUTE, h: 1, d: DAY };

/** "20m", "3h" or "12d". */
export function readHours(text: string): number {
  const hours = Number(text.slice(0, -1)) * (HOURS_OF[text.slice(-1)] ?? NaN);
  if (Number.isNaN(hours)) throw new Error(`${text} is no span of time`);
  return hours;
}

type Event = { hoursAgo: number; name: string; run: () => Promise<unknown> };

/**
 * Lets the embedded database live through the past: it asks this process for the time.
 * From its opening on the clock only moves forward, the database's timers would never rest otherwise.
 */
export function openTimeline() {
  const end = Date.now();
  const events: Event[] = [];
  let now = end - 1000 * DAY * 3_600_000;
  Date.now = () => now;

  return {
    at(hoursAgo: number, name: string, run: Event['run']) {
      events.push({ hoursAgo, name, run });
    },
    async play() {
      events.sort((one, other) => other.hoursAgo - one.hoursAgo);
      for (const { hoursAgo, name, run } of events) {
        now = Math.max(now + 5, Math.round(end - hoursAgo * 3_600_000));
        await run().catch((error: Error) => {
          throw new Error(`${name}: ${error.message}`);
        });
        // The database never waits for anything, and would let nothing else in this process run.
        await setImmediate();
      }
      now = Math.max(now, end);
    },
  };
}

export type Timeline = ReturnType<typeof openTimeline>;
