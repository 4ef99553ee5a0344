import * as Sentry from '@sentry/react-native';
import type { ComponentType } from 'react';

import { settings } from '@/settings';

import { PRIVATE_REPORTING } from './privacy';

export type ReportDetails = {
  level?: 'error' | 'warning';
  tags?: Record<string, string>;
  extra?: Record<string, unknown>;
};

const navigationTracing = Sentry.reactNavigationIntegration({ enableTimeToInitialDisplay: true });

export function startCrashReports() {
  Sentry.init({
    dsn: settings.crashReportUrl || undefined,
    environment: settings.environment,
    integrations: [navigationTracing],
    ...PRIVATE_REPORTING,
  });
}

export const watchNavigation = (container: unknown) =>
  navigationTracing.registerNavigationContainer(container);

export const wrapRoot = (Root: ComponentType) => Sentry.wrap(Root);

export const reportError = (error: unknown, details?: ReportDetails) =>
  void Sentry.captureException(error, details);

export const reportMessage = (message: string, details?: ReportDetails) =>
  void Sentry.captureMessage(message, details);
