/** The server's side of the wheel and the dice, and the chips that spins bring to them. */

import { collectChips, spendChips } from '../../bonus/chips/stand-in.ts';
import { sum } from '../../runtime/numbers.ts';
import { Random } from '../../runtime/random.ts';
import { SkuId } from '../../runtime/server/kinds.ts';
import { usualBet } from '../../stand-in/economy.ts';
import { hears, Spun } from '../../stand-in/events.ts';
import { grants } from '../../stand-in/inventory.ts';
import { operators } from '../../stand-in/operators.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import {
  chipFalls,
  chipsAt,
  chipsValueAt,
  hasWonTable,
  leaveTable,
  multiplier,
  scale,
  settle,
  tableAt,
  tableOf,
  winTable,
} from './casino.stand-in.ts';
import { roulettePlaces, sicBoPlaces, winsAt, winsWith } from './places.ts';
import { casinoMachines, CasinoBonusServer } from './server.ts';

operators({
  settings: {
    CASINO_BONUS: {
      machines: Object.fromEntries(Object.entries(casinoMachines).map(([id, gameType]) => [id, { gameType }])),
    },
  },
});

const chance = new Random();
/** From so many chips on, baccarat may ask the player to come early. */
const early = 4;

hears(Spun, (player, { machine, kind, bet }) => {
  const gameType = casinoMachines[machine];
  if (!gameType || kind !== 'spin' || !chipFalls(player, chance)) return;
  collectChips(player, machine, { amount: 1, bet });
  if (hasWonTable(player, machine)) return;
  const held = chipsAt(player, machine);
  if (held >= scale) winTable(player, machine, { mayChoose: chance.chance(1 / 2) });
  else if (gameType === 'BACCARAT' && held >= early && chance.chance(1 / 3)) winTable(player, machine, { added: 0 });
});

/** Every player may open it, so rewards are played there. */
const usualMachine = 491;
for (const [skuId, gameType] of [
  [SkuId.ROULETTE, 'ROULETTE'],
  [SkuId.SIC_BO, 'SIC_BO'],
] as const)
  grants(skuId, (player) => {
    collectChips(player, usualMachine, { amount: scale, bet: usualBet(player) });
    if (!hasWonTable(player, usualMachine)) winTable(player, usualMachine, { gameType });
  });

const draws = {
  ROULETTE() {
    const number = chance.next(37);
    return { dices: [number], pays: Object.fromEntries(winsAt(number).map((place) => [place, roulettePlaces[place]!])) };
  },
  SIC_BO() {
    const dices = [0, 0, 0].map(() => 1 + chance.next(6));
    return { dices, pays: winsWith(dices) };
  },
};
const placesOf = { ROULETTE: roulettePlaces, SIC_BO: sicBoPlaces };

export const casinoStandIn = standIn(CasinoBonusServer, {
  getState(player, { machineId }) {
    const table = tableAt(player, machineId);
    return {
      chipsAmount: chipsAt(player, machineId),
      accumulatedWin: table?.accumulatedWin ?? 0,
      chipsValue: chipsValueAt(player, machineId),
      guid: table?.guid ?? '',
      gameType: table?.gameType ?? casinoMachines[machineId] ?? 'ROULETTE',
      featureId: String(machineId),
      multiplier,
      round: table?.round ?? 0,
      standingBets: table?.standing ?? [],
    };
  },
  getConfig: () => ({ multiplier, chipsScale: { size: scale } }),
  play(player, { machineId, gameGuid, round, places }) {
    const table = tableOf(player, gameGuid);
    const { gameType } = table;
    if (table.machine !== machineId || gameType === 'BACCARAT') return refuse(409, `${gameGuid} is another table.`);
    if (table.isOver || round !== table.round) return refuse(409, `Round ${round} cannot be played; it is the turn of ${table.round}.`);
    const bets = Object.entries(places);
    const isBet = ([place, chips]: [string, number]) => place in placesOf[gameType] && Number.isInteger(chips) && chips > 0;
    if (bets.length === 0 || !bets.every(isBet)) return refuse(422, 'Chips lie where there is no place.');
    const value = chipsValueAt(player, machineId);
    spendChips(player, machineId, sum(bets.map(([, chips]) => chips)));
    const { dices, pays } = draws[gameType]();
    settle(player, table, sum(bets.map(([place, chips]) => Math.round(chips * (pays[place] ?? 0) * value))));
    return { dices, accumulatedWin: table.accumulatedWin, chipsAmount: chipsAt(player, machineId), round: table.round };
  },
  finish(player, { machineId }) {
    const table = tableAt(player, machineId);
    if (table?.isOver) leaveTable(player, table);
    return {};
  },
});
