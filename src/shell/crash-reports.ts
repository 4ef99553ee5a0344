import * as Sentry from '@sentry/react-native';
import * as Updates from 'expo-updates';

import { settings } from '@/settings';

export const navigationTracing = Sentry.reactNavigationIntegration({
  enableTimeToInitialDisplay: true,
});

/** Addresses can carry tokens and codes behind the question mark or the hash. */
export const withoutQuery = (address: string) => address.replace(/[?#].*$/, '');

export function startCrashReports() {
  Sentry.init({
    dsn: settings.crashReportUrl || undefined,
    environment: Updates.channel || 'production',
    sendDefaultPii: false,
    tracesSampleRate: 0.05,
    integrations: [navigationTracing],
    beforeBreadcrumb: (breadcrumb) => {
      const data = breadcrumb.data;
      for (const key of ['url', 'from', 'to']) {
        if (typeof data?.[key] === 'string') data[key] = withoutQuery(data[key]);
      }
      return breadcrumb;
    },
  });
}
