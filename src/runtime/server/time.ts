import { must, num } from '../record.ts';
import { message } from '../server.ts';

/** The server's clock has jumped. Without this message the next answer tells. */
export const ClockMoved = message('clock.moved', { now: must(num) }, 'UNHEARD');
