/** Until the game has its own ways, what goes wrong is told from here to those who can mend it. */

import { env } from '../../native/environment.ts';
import { errorTracker } from '../../native/monitoring.ts';
import type { Pairs } from '../../native/plugins.ts';
import { ClientMonitoringTarget } from '../../runtime/analytics/monitoring.ts';
import { consoleTarget, LogManager } from '../../runtime/log.ts';
import { openAnalytics, postpone, track } from '../services/analytics.ts';
import { configText, eventService } from './configuration.ts';

declare global {
  var __accountKeyValueStorage: { get(key: string, otherwise: string): string; set(key: string, value: string): void } | undefined;
}

const monitoring = new ClientMonitoringTarget();
const targets = [
  LogManager.DEFAULT.addTarget('WARN', 'FATAL', monitoring),
  ...(env.release ? [] : [LogManager.DEFAULT.addTarget(app_vars.logs ? 'INFO' : 'WARN', 'FATAL', consoleTarget())]),
];

let isOpen = false;

/** The first script comes with the app, which may be older. It has left word of the version that it has chosen. */
export function hearFirstScript(): void {
  const { analyticsData, dynamicClientErrors } = app_vars;
  Object.assign(app_vars, { analyticsData: null, dynamicClientErrors: null });
  if (dynamicClientErrors) postpone('DYNAMIC_CLIENT_ERROR', { errorMessage: dynamicClientErrors });
  if (analyticsData) postpone('DYNAMIC_CLIENT_UPDATED', JSON.parse(analyticsData) as Pairs);
}

/** Sends what has happened so far, also after a start that has ended before it had a configuration. */
export function openReports(): void {
  if (isOpen) return;
  isOpen = true;
  openAnalytics(eventService());
  if (eventService()) monitoring.setAnalytics({ logEvent: (_, fields, options) => track('LOG', fields, options) });
}

export function closeReports(): void {
  for (const target of targets) target.dispose();
}

/** Reports are sorted by how they begin. */
export function report(prefix: string, cause: unknown): void {
  errorTracker.captureException(new Error(`${prefix} ${cause instanceof Error ? cause.message : String(cause)}`, { cause }));
}

/** The app reads there to how many of its own reports it adds the log. */
export function tuneCrashReports(): void {
  globalThis.__accountKeyValueStorage?.set('SentryLogAttachNativePercent', configText('crash_log:sentry_log_attach_native_percent'));
}
