import { browserTracingIntegration, init } from '@sentry/browser';

import { settings } from '@/settings';

import { PRIVATE_REPORTING } from './privacy';

export { captureException, captureMessage } from '@sentry/browser';

export const start = () =>
  init({
    dsn: settings.crashReportUrl,
    environment: settings.environment,
    integrations: [browserTracingIntegration()],
    ...PRIVATE_REPORTING,
  });
