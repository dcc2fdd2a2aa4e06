import type { ServerSpin } from '../stand-in/server-spin.ts';

/** The monster of this progressive is beaten, and the player gets what it has guarded. */
export function resetPrize(spin: ServerSpin, id: number, bets: number): void {
  const had = spin.won;
  spin.pay(bets);
  spin.trigger('PROGRESSIVE_FEATURE', 'RESET_PRIZE', [{ id, prize: spin.won - had }]);
}
