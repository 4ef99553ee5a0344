import type { IconName } from '@/ui/controls/Icon';
import type { TextKey } from '@/ui/i18n';

type GuidanceEntry = {
  kind: 'tip' | 'safety';
  icon: IconName;
  /** How many texts a tip lists. */
  bullets?: number;
};

const ENTRIES = {
  'sell.faster': { kind: 'tip', icon: 'checkmark-circle-outline', bullets: 3 },
  'sell.meetInPublic': { kind: 'safety', icon: 'shield-checkmark-outline' },
  'handoff.meetSafely': { kind: 'safety', icon: 'shield-checkmark-outline' },
} satisfies Record<string, GuidanceEntry>;

export type GuidanceId = keyof typeof ENTRIES;

/** The advice that the app gives beside the tasks that it concerns. */
export const GUIDANCE: Record<GuidanceId, GuidanceEntry> = ENTRIES;

export const isGuidanceId = (text: string): text is GuidanceId => Object.hasOwn(GUIDANCE, text);

/** Safety notes always show. */
export const isDismissible = (id: GuidanceId) => GUIDANCE[id].kind === 'tip';

const GUIDANCE_PREFIX = 'guidance';

const textKey = (id: GuidanceId, suffix: string) => `${GUIDANCE_PREFIX}.${id}.${suffix}` as TextKey;

export const titleKey = (id: GuidanceId) => textKey(id, 'title');
export const bodyKey = (id: GuidanceId) => textKey(id, 'body');
/** Bullets count from 1. */
export const bulletKey = (id: GuidanceId, bullet: number) => textKey(id, `bullets.${bullet}`);
