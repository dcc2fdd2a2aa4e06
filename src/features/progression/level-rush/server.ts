import { endsIn, int, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

/** The first is the default. `REACHED`: its bonus waits to be collected. */
const statuses = ['AHEAD', 'REACHED', 'COLLECTED'] as const;

const Star = {
  level: must(int),
  status: oneOf(...statuses),
  /** Of the user bonus that holds its reward. */
  bonusId: text,
  totalCoinsCoinsReward: num,
  /** Above 0, its board is a heat board. */
  jackpotBallsReward: int,
  miniJackpotRewardIcons: list(text),
  rewardPinsTooltipTexts: list(text),
};
export type Star = Of<typeof Star>;

const Challenge = { challengeId: must(text), startLevel: must(int), goalLevel: must(int), endsAt: endsIn, stars: list(Star) };
export type Challenge = Of<typeof Challenge>;

export const LevelRushServer = server('stage_data:level_rush_service_path', {
  state: get('level-rush/state', {}, { challenge: maybe(Challenge) }),
});
