import { event, request, topic } from '../../runtime/bus.ts';

export interface BonusGameStartData {
  /** The bonus service's id of the game; empty when only the type is known. */
  readonly guid: string;
  /** The machine that it belongs to, or 0. */
  readonly skinId: number;
  readonly type: string;
  readonly launchMode: 'SLOT_BONUS' | 'SLOT_LOCKED_BONUS' | 'MFE_BONUS';
}

/** What a game has brought. Its coins are in the wallet by then; the machine plays the free spins. */
export interface BonusGameOutcome {
  readonly win?: number;
  readonly freeSpins?: number;
  readonly mode?: number;
}

export interface BonusJackpotWin {
  readonly jackpotType: number;
  readonly jackpotWin: number;
  readonly isRegular: boolean;
}

export const BonusGames = topic('BONUS_GAME', {
  /** Plays a game that the player holds, to its end. Nothing, when they hold none. */
  start: request<BonusGameStartData, BonusGameOutcome | undefined>('START_BONUS_GAME'),
  jackpotWin: event<BonusJackpotWin>('BonusGameJackpotWin'),
});
