import { byKey, int, lenient, list, maybe, must, num, type Of, oneOf, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

export const tables = ['ROULETTE', 'SIC_BO', 'BACCARAT'] as const;
export type GameType = (typeof tables)[number];

/** A game that the chips of one machine are played in. While none is held, its `guid` is empty. */
const CasinoBonusBlInfoModel = {
  chipsAmount: int,
  accumulatedWin: num,
  chipsValue: num,
  guid: text,
  /** Missing for that of the machine. */
  gameType: lenient(must(oneOf(...tables))),
  featureId: text,
  multiplier: num,
  round: int,
  /** Bets of baccarat that stay for the next round. */
  standingBets: list(text),
};
export type CasinoBonusBlInfoModel = Of<typeof CasinoBonusBlInfoModel>;

const CasinoBonusConfig = { multiplier: num, chipsScale: { size: int } };
export type CasinoBonusConfig = Of<typeof CasinoBonusConfig>;

const PlayResult = {
  /** The drawn numbers: one of the wheel, or three dice. */
  dices: must(list(int)),
  /** Where these are missing, the state tells them. */
  accumulatedWin: maybe(num),
  chipsAmount: maybe(int),
  round: maybe(int),
};

const ofMachine = { machineId: must(int) };
/** The game's `guid` under a name of its own: that of a request names one call, and here are many to a game. */
const ofGame = { ...ofMachine, gameGuid: must(text) };

export const CasinoBonusServer = server('stage_data:casino_bonus_service_path', {
  getState: get('casino/{machineId}/state', ofMachine, maybe(CasinoBonusBlInfoModel)),
  getConfig: get('casino/{machineId}/config', ofMachine, maybe(CasinoBonusConfig)),
  /** Chips by their places. A `round` that has been played is refused. */
  play: post('casino/{machineId}/play', { ...ofGame, round: int, places: byKey(int) }, PlayResult, { hasGuid: true }),
  /** The player has seen the end. By then the win is paid. */
  finish: post('casino/{machineId}/finish', ofGame, {}, { isRepeatable: true }),
});

/** Where the chips of a machine lead, unless the operators say otherwise. */
export const casinoMachines: Readonly<Record<number, GameType>> = { 491: 'BACCARAT', 454: 'SIC_BO', 461: 'ROULETTE' };
/** Machines with a casino bonus, by their numbers: the table to which their chips lead. */
export const CasinoSettings = { machines: byKey({ gameType: must(oneOf(...tables)) }) };
