import type { ComponentType } from 'react';

import { whenIdle } from '@/data/when-idle';
import { settings } from '@/settings';

import type { ReportDetails } from './index';

type Reporter = typeof import('./browser-reporter');

let reporter: Reporter | undefined;
const waiting: ((reporter: Reporter) => void)[] = [];

/** The reporter is larger than the first screen, so what happens before it has loaded waits. */
function report(send: (reporter: Reporter) => void) {
  if (reporter) send(reporter);
  else if (settings.crashReportUrl) waiting.push(send);
}

export function startCrashReports() {
  if (!settings.crashReportUrl) return;
  const onError = ({ error, reason }: Partial<ErrorEvent & PromiseRejectionEvent>) =>
    reportError(error ?? reason);
  window.addEventListener('error', onError);
  window.addEventListener('unhandledrejection', onError);
  whenIdle(async () => {
    reporter = await import('./browser-reporter').catch(() => undefined);
    if (!reporter) return;
    reporter.start();
    window.removeEventListener('error', onError);
    window.removeEventListener('unhandledrejection', onError);
    waiting.splice(0).forEach((send) => send(reporter!));
  });
}

/** The browser's reporter follows addresses by itself. */
export const watchNavigation = () => {};

export const wrapRoot = (Root: ComponentType) => Root;

export const reportError = (error: unknown, details?: ReportDetails) =>
  report(({ captureException }) => captureException(error, details));

export const reportMessage = (message: string, details?: ReportDetails) =>
  report(({ captureMessage }) => captureMessage(message, details));
