import type { JackpotAndWheelResult } from './api.ts';
import type { jackpotStates } from './game.ts';

/** What a wheel has brought, or why it could not be played. */
export type Answer = Error | (JackpotAndWheelResult & { readonly jackpot: (typeof jackpotStates)[number] | undefined });
