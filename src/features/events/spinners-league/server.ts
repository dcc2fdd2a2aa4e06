import { flag, int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';
import { ContestRun } from '../../social/contests/api.ts';

/** One player on the board. */
const Place = {
  userId: text,
  userInfo: { firstName: text, lastName: text, photoUrl: text },
  score: num,
  rank: must(int),
  rewardsInfo: list(Sku),
};
export type LeaguePlace = Readonly<Of<typeof Place>>;

/** How a run that is over has ended for the player. */
const Result = {
  runId: must(text),
  rank: int,
  /** Of the held bonus with the prize; none for those who have won nothing. */
  bonusId: text,
  rewards: list(Sku),
  isSeen: flag,
};
export type LeagueResult = Readonly<Of<typeof Result>>;

const runId = must(text);
export const SpinnersLeagueServer = server('stage_data:contests_service_path', {
  activeRun: get('contests/spinners-league/run', {}, { run: maybe(ContestRun) }),
  join: post('contests/spinners-league/join', { runId }, { run: maybe(ContestRun) }, { isRepeatable: true }),
  board: get('contests/spinners-league/board', { runId }, { places: list(Place) }),
  lastResult: get('contests/spinners-league/result', {}, { result: maybe(Result) }),
  resultSeen: post('contests/spinners-league/result-seen', { runId }, {}, { isRepeatable: true }),
});
/** The player has got points, or others have passed them. */
export const SpinnersLeagueRunUpdated = message('spinners-league-run', ContestRun);
