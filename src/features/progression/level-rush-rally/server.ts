import { ifTold, endsIn, flag, int, list, maybe, must, num, type Of, oneOf, reader, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';

/** In the order in which a run goes through them; the last three end it. `REACHED`: the player has to decide. */
const statuses = ['RUNNING', 'REACHED', 'SUCCEEDED', 'QUIT', 'FAILED'] as const;

/** A board of pachinko on its podium. */
const Podium = { ballsCount: int, maxWin: num, guaranteed: flag };
export type Podium = Of<typeof Podium>;

const Milestone = { index: int, finishLevel: must(int), endDate: endsIn };

const readChallenge = reader({
  challengeId: must(text),
  /** By which the operators' pictures of the run are found. */
  challengeConfigId: text,
  status: oneOf(...statuses),
  startLevel: int,
  currentMilestone: must(Milestone),
  podiums: list(Podium),
  heldPodium: maybe(int),
  /** Of the user bonus with the board, until it is collected. */
  bonusId: text,
});
/** `heldPodium` is the highest one that the player has reached, or -1. Where it is missing, it may be the first one, whose number is 0. */
const Challenge = (raw: unknown, at?: string) => {
  const { heldPodium, ...challenge } = readChallenge(raw, at);
  const { status, bonusId, currentMilestone } = challenge;
  const hasReached = status === 'REACHED' || bonusId !== '' || currentMilestone.index > 0;
  return { ...challenge, heldPodium: heldPodium ?? (hasReached ? 0 : -1) };
};
export type LevelRushRallyChallenge = Of<typeof Challenge>;

/** A run stands in one of them: the one in play, or the last that has ended. */
const Runs = { current: maybe(Challenge), completed: maybe(Challenge) };
export type Runs = Of<typeof Runs>;

export const LevelRushRallyServer = server('stage_data:level_rush_rally_service_path', {
  challenge: get('level-rush-rally/challenge', {}, Runs),
  // Each names the podium that it is about, so a lost answer may be asked for again.
  keepSpinning: post('level-rush-rally/keep-spinning', { challengeId: must(text), podium: must(int) }, ifTold(Runs), {
    isRepeatable: true,
  }),
  grabAndGo: post('level-rush-rally/grab-and-go', { challengeId: must(text), podium: must(int) }, ifTold(Runs), { isRepeatable: true }),
});

/** A podium has been reached, or the time is up: the client asks for the rest. */
export const RallyMoved = message('levelRushRally.moved', { challengeId: text });
