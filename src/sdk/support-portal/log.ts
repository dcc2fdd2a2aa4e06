import { forwardedLog } from '../shared/forwarded-log.ts';

export const Log = forwardedLog();

/** Logs a failure on its way to the caller. */
export function logged<E extends Error>(error: E): E {
  Log.error(error.message);
  return error;
}
