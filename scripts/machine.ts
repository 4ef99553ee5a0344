import { availableParallelism } from 'node:os';

/** The numbers and limits of the tests are set for this many cores. */
const USUAL_CORES = 8;
const share = Math.min(1, availableParallelism() / USUAL_CORES);

/** How much of what runs side by side on eight cores this machine bears. */
export const sideBySide = (count: number, least = 1) => Math.max(least, Math.round(count * share));

/** For a time limit that only ends what hangs: a slower machine gets more. */
export const patience = (ms: number) => ms / share;
