import { logger } from '../../runtime/log.ts';

const log = logger('Game');

/** One who fails is reported, and the frame goes on with the others. */
export function guarded<V, T>(work: (value: V) => T, value: V): T | undefined {
  try {
    return work(value);
  } catch (error) {
    log.error('Something in the frame has failed', error);
    return undefined;
  }
}
