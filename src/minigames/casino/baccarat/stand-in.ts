import { chipsOf, spendChips } from '../../../bonus/chips/stand-in.ts';
import { Random } from '../../../runtime/random.ts';
import type { Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { chipsAt, chipsValueAt, type HeldTable, leaveTable, settle, tableOf } from '../casino.stand-in.ts';
import { baccaratPays, USER_SELECTION } from './bets.ts';
import { dealFrom, winnersOf } from './rules.stand-in.ts';
import { BaccaratServer } from './server.ts';

const chance = new Random();

const told = (player: Player, { guid, machine }: HeldTable, gameState: string) => ({
  gameGuid: guid,
  chipsAmount: chipsAt(player, machine),
  chipsValue: chipsValueAt(player, machine),
  gameState,
});

export const baccaratStandIn = standIn(BaccaratServer, {
  startGame: (player, { gameId }) => told(player, tableOf(player, gameId), 'STARTED'),
  ignoreGame(player, { gameId }) {
    const table = tableOf(player, gameId);
    if (table.round > 0) refuse(409, 'The game has begun.');
    leaveTable(player, table);
    return told(player, table, 'IGNORED');
  },
  playGame(player, { gameId, bets, round }) {
    const table = tableOf(player, gameId);
    if (table.isOver || round !== table.round) refuse(409, `Round ${round} cannot be played; it is the turn of ${table.round}.`);
    const keys = bets.map((bet) => USER_SELECTION[bet] ?? refuse(422, `There is no bet ${bet}.`));
    if (keys.length === 0 || new Set(keys).size < keys.length) refuse(422, 'Each bet takes one chip.');
    const value = chipsValueAt(player, table.machine);
    // Chips that stand may have been taken back, or moved to another bet.
    const spent = keys.length - table.standing.length;
    if (spent > 0) spendChips(player, table.machine, spent);
    else chipsOf(player, table.machine).chipsAmount -= spent;
    const cards = dealFrom(chance);
    const allWins = winnersOf(cards);
    const winBets = keys.filter((key) => allWins.includes(key));
    const roundWin = winBets.reduce((win, key) => win + Math.round(baccaratPays[key] * value), 0);
    // A tie takes neither side's chips.
    table.standing = allWins.includes('tie') ? keys.filter((key) => key === 'player' || key === 'banker') : [];
    settle(player, table, roundWin);
    return { round: table.round, totalWin: table.accumulatedWin, roundWin, roundCards: cards, allWins, winBets };
  },
});
