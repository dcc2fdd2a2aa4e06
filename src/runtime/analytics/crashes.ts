import { Category, logger } from '../log.ts';

const log = logger('CrashReport', Category.APPLICATION);

/** What nobody has caught is written down, and so comes to those who can mend it. */
export function reportCrashes(page: Pick<Window, 'addEventListener'>): void {
  page.addEventListener('error', ({ error, message }) => log.fatal(message, error));
  page.addEventListener('unhandledrejection', ({ reason }) => log.fatal('A promise failed that nobody waits for', reason));
}
