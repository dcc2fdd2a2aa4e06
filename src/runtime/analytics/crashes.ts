import { Ended } from '../life.ts';
import { Category, logger } from '../log.ts';

const log = logger('CrashReport', Category.APPLICATION);
const report = (error: unknown) => log.fatal(error instanceof Error ? `${error.name}, ${error.message}` : String(error), error);

/** What nobody has caught is written down, and so comes to those who can mend it. */
export function reportCrashes(page: Pick<Window, 'addEventListener'>): void {
  page.addEventListener('error', ({ error, message }) => report(error ?? message));
  page.addEventListener('unhandledrejection', (event) => {
    // Such as an animation beside a request, when the player has left both. Nor need the browser write it down.
    if (event.reason instanceof Ended) event.preventDefault();
    else report(event.reason);
  });
}
