import { anything, int, list, maybe, moment, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';

const SeasonData = {
  featureSubType: text,
  seasonId: text,
  /** A moment; a machine may leave the season sooner. */
  endTimestamp: maybe(moment),
  machines: list({ machineId: int, endTimestamp: maybe(moment) }),
};
export type SeasonData = Readonly<Of<typeof SeasonData>>;

const ProbabilityData = {
  featureSubType: text,
  /** The lowest bet first. */
  probabilityDataPoints: list({ totalBet: num, probability: num }),
  frMultiplier: num,
};
export type ProbabilityData = Readonly<Of<typeof ProbabilityData>>;

/** What the server says to somebody who comes to the lobby or to a machine. */
const SwitchGame = { lobbyNotification: maybe(SeasonData), startGameMessage: maybe(ProbabilityData) };
export type SwitchGame = Readonly<Of<typeof SwitchGame>>;

export const GlimHeroesServer = server('stage_data:glim_heroes_service_path', {
  switchGame: get('switch-game', { machineId: maybe(int) }, SwitchGame),
  seasonFinished: post('/season-finished', { machineId: maybe(text) }, anything, { isForm: true, ids: 'underscore' }),
});
/** The same unasked, when a season begins or ends. */
export const SwitchGameMessage = message('glim-heroes.switch-game', SwitchGame);
