/** Which table a player sits at, and what lies on it. */

import { chipsOf, collectChips } from '../../bonus/chips/stand-in.ts';
import { dropMiniGame, heldMiniGames, holdMiniGame, paysMiniGame } from '../../bonus/one-click/stand-in.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { raise, Spun } from '../../stand-in/events.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { chooseGameType } from './choose-game/type.ts';
import { giveFarewell } from './gifts/gifts.stand-in.ts';
import { casinoMachines, type GameType } from './server.ts';

/** So many chips win a game, and the house adds a few. */
export const scale = 6;
const gift = 2;
/** What a chip is worth, in bets. */
export const multiplier = 1;

const chance = new Random();

export interface HeldTable {
  readonly guid: string;
  readonly machine: number;
  gameType: GameType;
  round: number;
  accumulatedWin: number;
  /** Bets that stay for the next round, without another chip. */
  standing: readonly string[];
  isOver: boolean;
}
const casinoOf = keeps('casino', () => ({ count: 0, tables: [] as HeldTable[] }));

export const tableAt = (player: Player, machine: number): HeldTable | undefined =>
  casinoOf(player).tables.find((table) => table.machine === machine);
export const tableOf = (player: Player, guid: string): HeldTable =>
  casinoOf(player).tables.find((table) => table.guid === guid) ?? refuse(404, `No table ${guid} is held.`);

export const chipsAt = (player: Player, machine: number): number => {
  const { chipsAmount, additionalChips } = chipsOf(player, machine);
  return chipsAmount + additionalChips;
};
export const chipsValueAt = (player: Player, machine: number): number => Math.round(chipsOf(player, machine).averageBet * multiplier);

function openTable(player: Player, machine: number, gameType: GameType): HeldTable {
  const casino = casinoOf(player);
  const guid = `table-${player.id}-${++casino.count}`;
  const table: HeldTable = { guid, machine, gameType, round: 0, accumulatedWin: 0, standing: [], isOver: false };
  casino.tables.push(table);
  return table;
}

/** The chips of a machine have won a game. Who may choose one finds the choice among their mini games, and has no table before. */
export function winTable(
  player: Player,
  machine: number,
  { gameType = casinoMachines[machine]!, mayChoose = false, added = gift } = {},
): void {
  const { averageBet } = chipsOf(player, machine);
  collectChips(player, machine, { additional: added, bet: averageBet });
  if (mayChoose) offerChoice(player, machine);
  else openTable(player, machine, gameType);
}
/** Chips that come now join those of the game. */
export const hasWonTable = (player: Player, machine: number): boolean =>
  tableAt(player, machine) !== undefined || heldMiniGames(player, chooseGameType).some((game) => game.machine === machine);

const choices = [
  [SkuId.ROULETTE, 'ROULETTE'],
  [SkuId.SIC_BO, 'SIC_BO'],
  [SkuId.BACCARAT, 'BACCARAT'],
] as const;

/** `textId` is what the dealer says. */
function offerChoice(player: Player, machine: number): void {
  const clientInfo = {
    averageBet: [String(chipsOf(player, machine).averageBet)],
    chipsAmount: [String(chipsAt(player, machine))],
    textId: ['1'],
  };
  const wedges = choices.map(([skuId], i) => ({
    wedgeId: i + 1,
    info: { winAll: false, clientInfo },
    rewards: [{ info: { skuId, skuValue: 1, skuData: { fsMode: 0 } } }],
  }));
  holdMiniGame(player, { type: chooseGameType, machine, wedges });
}

paysMiniGame(chooseGameType, (player, { machine }, { rewards: [reward] }) => {
  const chosen = choices.find(([skuId]) => skuId === reward?.info.skuId);
  if (!chosen) return;
  const table = tableAt(player, machine) ?? openTable(player, machine, chosen[1]);
  table.gameType = chosen[1];
});

export function leaveTable(player: Player, { guid, machine }: HeldTable): void {
  const casino = casinoOf(player);
  casino.tables = casino.tables.filter((table) => table.guid !== guid);
  for (const game of heldMiniGames(player, chooseGameType)) if (game.machine === machine) dropMiniGame(player, game.guid);
}

/** After a round: whoever has no chip left, and none that stands, is paid. */
export function settle(player: Player, table: HeldTable, win: number): void {
  const { machine } = table;
  table.round++;
  table.accumulatedWin += win;
  table.isOver = chipsAt(player, machine) === 0 && table.standing.length === 0;
  if (!table.isOver) return;
  player.coins += table.accumulatedWin;
  giveFarewell(player, { machine, win: table.accumulatedWin, chipsValue: chipsValueAt(player, machine) }, chance);
  raise(player, Spun, { machine, kind: 'bonus', bet: chipsOf(player, machine).averageBet, win: table.accumulatedWin });
}

/** One spin in 25 brings a chip. Newcomers to a machine get them sooner, so that they see a table on their first evening. */
export function chipFalls(player: Player, random: Random): boolean {
  return random.chance(casinoOf(player).count === 0 ? 1 / 4 : 1 / 25);
}
