import type { JackpotAndWheelResult } from './api.ts';
import type { jackpotStates } from './game.ts';

/** What a wheel has brought, why it could not be played, or that the player has left it for another time. */
export type Answer = Error | 'LEFT' | (JackpotAndWheelResult & { readonly jackpot: (typeof jackpotStates)[number] | undefined });
