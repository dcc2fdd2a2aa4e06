/*
 * Makes one log, which all modules that import it share.
 */
import { forwardedLog } from '../shared/forwarded-log.ts';

export const Log = forwardedLog();
export const { logged } = Log;
