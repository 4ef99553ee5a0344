const HOUR_MS = 3_600_000;

export const START = Date.now();

/**
 * Lets the embedded database live through the past: it asks this process for the time.
 * The clock may only move forward, its timers would never rest otherwise.
 */
export function travelTo(time: number) {
  if (time < Date.now() && Date.now !== realNow) throw new Error('The clock only moves forward');
  Date.now = () => time;
}

const realNow = Date.now;

export function backToNow() {
  Date.now = realNow;
}

export const hoursAgo = (hours: number) => START - hours * HOUR_MS;
