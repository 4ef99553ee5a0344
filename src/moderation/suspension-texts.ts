import { formatDate } from '@/data/format';
import { translatorOf, type Language } from '@/ui/i18n';

import type { SuspensionReason } from './data';

export function suspensionReasonText(reason: SuspensionReason, language: Language) {
  const translate = translatorOf(language);
  return translate('moderation.accountStatus.reason', {
    reason: translate(`moderation.report.reasons.${reason}`),
  });
}

export function suspensionEndText(until: string | null, language: Language) {
  const translate = translatorOf(language);
  return until
    ? translate('moderation.accountStatus.until', { date: formatDate(until, language) })
    : translate('moderation.accountStatus.indefinite');
}
