/** How travel maps are played on the server. A machine whose progress bar is full calls `travelOn`. */

import { kept } from '../../machine/stand-in/kept.ts';
import type { Deal } from '../../machine/stand-in/rules.ts';
import { sum } from '../../runtime/numbers.ts';
import { current } from '../../stand-in/current-transaction.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { chipsOf } from '../chips/stand-in.ts';
import { type BonusRules, heldBonusGame, holdBonusGame, playOut } from '../games.stand-in.ts';
import { gameTypeOf, type Skin, ticketCount, wayLength, ways } from './skins.ts';

/** In bets. */
const jackpotBets = 10;

interface Journey {
  at: number | undefined; // the location; nothing on the way
  path: { from: number; to: number; level: number; isFresh: boolean } | undefined;
  /** The player may choose a way. */
  mayChoose: boolean;
  /** Bars that were filled meanwhile. */
  waiting: number;
  gameId: string;
  /** That game ends with a lift to the next part of the way. */
  givesLift: boolean;
  tickets: number;
  jackpotWon: number;
  bets: number[]; // since the last game
}
const setOut = (): Journey => ({
  at: 0,
  path: undefined,
  mayChoose: false,
  waiting: 0,
  gameId: '',
  givesLift: false,
  tickets: 0,
  jackpotWon: 0,
  bets: [],
});
const journeysOf = keeps('travelMaps', (): Record<number, Journey> => ({}));
export const journeyOf = (player: Player, skinId: number): Journey => (journeysOf(player)[skinId] ??= setOut());

const averageBet = ({ bets }: Journey) => Math.round(sum(bets) / Math.max(1, bets.length));
const jackpotOf = (journey: Journey): number => jackpotBets * averageBet(journey);

function stepOn(journey: Journey): void {
  const { path, mayChoose } = journey;
  if (mayChoose) journey.waiting++;
  else if (!path) journey.mayChoose = true;
  else {
    Object.assign(path, { level: path.level + 1, isFresh: true });
    if (path.level === wayLength) [journey.at, journey.mayChoose] = [path.to, true];
  }
}

/** The progress bar of a machine is full. */
export function fillBar(player: Player, skinId: number, bet: number): void {
  const journey = journeyOf(player, skinId);
  journey.bets.push(bet);
  Object.assign(chipsOf(player, skinId), { averageBet: averageBet(journey), jackpot: jackpotOf(journey) });
  stepOn(journey);
}

/** A ticket for each game that has been played; the last of a set wins the jackpot. */
export function settle(player: Player, journey: Journey): void {
  if (!journey.gameId || heldBonusGame(player, journey.gameId)) return;
  journey.gameId = '';
  if (journey.givesLift) stepOn(journey);
  if (++journey.tickets < ticketCount) return;
  journey.jackpotWon = jackpotOf(journey);
  player.coins += journey.jackpotWon;
}

/** False when there is no such way now. */
export function setOff(player: Player, skin: Skin, skinId: number, way: number): boolean {
  const journey = journeyOf(player, skinId);
  const [from, to] = ways[way] ?? [];
  if (!journey.mayChoose || from === undefined || to === undefined || from !== journey.at) return false;
  settle(player, journey);
  const bet = averageBet(journey);
  if (journey.tickets === ticketCount) journey.tickets = 0;
  Object.assign(journey, { at: undefined, path: { from, to, level: 0, isFresh: false }, mayChoose: false, jackpotWon: 0, bets: [bet] });
  const type = gameTypeOf(skin, skinId, [from, to]);
  journey.gameId = holdBonusGame(player, { type, bet });
  journey.givesLift = skin.wheelTypes.includes(type);
  if (journey.waiting && journey.waiting--) stepOn(journey);
  return true;
}

const tuned = kept('travel map', () => ({ bars: 0 }));
/** A full bar leads on. Tuning has no player who could travel, so there the games and jackpots on the way pay at once. */
export const travelOn =
  (game: BonusRules<any>): Deal =>
  (spin) => {
    if (current.transaction) return fillBar(spin.player, spin.edition, spin.state.bet);
    const bars = tuned(spin).bars++;
    if (bars % wayLength) return;
    spin.pay(playOut(game, spin.random).bets ?? 0);
    if ((bars / wayLength + 1) % ticketCount === 0) spin.pay(jackpotBets);
  };
