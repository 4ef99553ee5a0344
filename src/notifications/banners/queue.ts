import type { Href } from 'expo-router';

import type { NotificationWords } from '../NotificationContent';

const LIFE_MS = 4500;
/** How long a banner stays while others wait behind it. */
const HANDOFF_MS = 1200;
const MAX_QUEUE = 3;
const DEDUPE_TTL_MS = 15_000;
/** How long a push waits for the live feed to show the same event. */
export const PUSH_FALLBACK_MS = 1200;

const OVERFLOW = -1;

export type BannerRequest = NotificationWords & {
  /** Names the event, such as "message:<id>": a push and the live feed may both tell of it. */
  dedupeKey: string;
  href: Href;
  notificationId?: string;
};

export type QueuedBanner = BannerRequest & { id: number };
export type BannerSnapshot = {
  queue: QueuedBanner[];
  /** Banners that arrived too fast to be shown one by one. */
  overflow: number;
  visibleUntil: number | null;
};

let queue: QueuedBanner[] = [];
let overflow = 0;
let visibleUntil: number | null = null;
let timedItem: number | null = null;
let nextId = 1;
const accepted = new Map<string, number>();
const listeners = new Set<(snapshot: BannerSnapshot) => void>();

const snapshot = (): BannerSnapshot => ({ queue: [...queue], overflow, visibleUntil });

function retime(now: number) {
  const item = queue[0]?.id ?? (overflow > 0 ? OVERFLOW : null);
  const isOneWaiting = queue.length > 1 || (queue.length === 1 && overflow > 0);
  if (item === null) visibleUntil = null;
  else if (item !== timedItem) visibleUntil = now + (isOneWaiting ? HANDOFF_MS : LIFE_MS);
  else if (isOneWaiting) visibleUntil = Math.min(visibleUntil ?? Infinity, now + HANDOFF_MS);
  timedItem = item;
}

function publish(now = Date.now()) {
  retime(now);
  listeners.forEach((listener) => listener(snapshot()));
}

function forgetOld(now: number) {
  for (const [key, acceptedAt] of accepted) {
    if (now - acceptedAt > DEDUPE_TTL_MS) accepted.delete(key);
  }
}

export function hasDelivered(dedupeKey: string) {
  forgetOld(Date.now());
  return accepted.has(dedupeKey);
}

/** False when the same event was accepted a moment ago. */
export function showBanner(request: BannerRequest) {
  const now = Date.now();
  if (hasDelivered(request.dedupeKey)) return false;
  accepted.set(request.dedupeKey, now);
  if (overflow > 0) overflow += 1;
  else if (queue.length < MAX_QUEUE) queue.push({ ...request, id: nextId++ });
  else {
    overflow = queue.length;
    queue = queue.slice(0, 1);
  }
  publish(now);
  return true;
}

export function dismissBanner(id: number) {
  if (!queue.some((banner) => banner.id === id)) return;
  queue = queue.filter((banner) => banner.id !== id);
  publish();
}

/** For when the page that they lead to has been opened by another way. */
export function dismissBannersOf(page: string | null) {
  for (const banner of queue) if (banner.href === page) dismissBanner(banner.id);
}

export function dismissOverflow() {
  if (overflow === 0) return;
  overflow = 0;
  publish();
}

export function resetBanners() {
  queue = [];
  overflow = 0;
  accepted.clear();
  publish();
}

export function subscribeBanners(listener: (snapshot: BannerSnapshot) => void) {
  listeners.add(listener);
  listener(snapshot());
  return () => void listeners.delete(listener);
}

export const timeToLive = (until: number | null, now: number) =>
  until === null ? 0 : Math.max(0, until - now);
