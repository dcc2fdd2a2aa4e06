import { JackpotProgression, JackpotRecord } from '../../../../machine/progressive-jackpot/api.ts';
import { int, list, maybe, must, num, type Of, text } from '../../../../runtime/record.ts';
import { get, message, post, server } from '../../../../runtime/server.ts';

/** What lies in one sector of a wheel. */
const WheelOption = {
  option_id: text,
  /** The sector, counted from 1. */
  option_number: must(int),
  type: text,
  prize: maybe(num),
  /** Of a key the wheel to which it leads, of a jackpot its pool; both counted from 1. */
  value: int,
};
export type WheelOption = Of<typeof WheelOption>;

const JackpotGame = {
  game_id: text,
  jackpot_id: int,
  /** Names of the pools that can be won, in their order. */
  pools: list({ pool_type: text, name: text, prize: num }),
  wheels: list({ options: list(WheelOption) }),
};
export type JackpotGame = Of<typeof JackpotGame>;

export const JackpotServer = server('stage_data:jackpots_server_path', {
  jackpots: get('jackpots', {}, { jackpots: list(JackpotRecord) }),
  progression: get('jackpots/progression', {}, JackpotProgression),
  /** The mini game that waits for the player, if any. */
  game: get('jackpots/game', {}, { game: maybe(JackpotGame) }),
  /** Pays. `guid` names the attempt: the same one has the same answer, and pays nothing again. */
  play: post(
    'jackpots/game/play',
    { game_id: must(text), guid: must(text) },
    { option_ids: list(text), coins: must(num) },
    { isRepeatable: true },
  ),
});

/** A spin has brought a mini game. */
export const JackpotGameFound = message('jackpot.game', { game_id: text }, 'UNHEARD');
export const JackpotLevelReached = message('jackpot.progression', JackpotProgression, 'UNHEARD');
