import { translatorOf, type Language } from '@/ui/i18n';

/** Fewer answered conversations say nothing about a person. */
const RESPONSE_STATS_MIN_CONVERSATIONS = 5;

const BUCKETS = [
  { name: 'minutes', belowSeconds: 900 },
  { name: 'underHour', belowSeconds: 3600 },
  { name: 'someHours', belowSeconds: 21_600 },
  { name: 'oneDay', belowSeconds: 86_400 },
] as const;

type ResponseStats = { respondedCount?: number | null; medianSeconds?: number | null };

const responseBucket = (medianSeconds: number) =>
  BUCKETS.find(({ belowSeconds }) => medianSeconds < belowSeconds)?.name ?? 'fewDays';

/** How soon somebody usually replies, once there is enough to tell. */
export function formatResponseBucket(
  { respondedCount, medianSeconds }: ResponseStats,
  language: Language,
): string | null {
  if (medianSeconds == null || (respondedCount ?? 0) < RESPONSE_STATS_MIN_CONVERSATIONS)
    return null;
  return translatorOf(language)(`profile.response.${responseBucket(medianSeconds)}`);
}
