import { logger } from '../../runtime/log.ts';

const log = logger('Game');

/** One who fails is reported, and the frame goes on with the others. */
export function guarded<T>(work: () => T): T | undefined {
  try {
    return work();
  } catch (error) {
    log.error('Something in the frame has failed', error);
    return undefined;
  }
}
