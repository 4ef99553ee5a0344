import { browserTracingIntegration, init } from '@sentry/browser';

import { settings } from '@/settings';

import { cleanNote } from './without-query';

export { captureException, captureMessage } from '@sentry/browser';

export const start = () =>
  init({
    dsn: settings.crashReportUrl,
    environment: 'production',
    sendDefaultPii: false,
    tracesSampleRate: 0.05,
    integrations: [browserTracingIntegration()],
    beforeBreadcrumb: cleanNote,
  });
