import { flag, list, maybe, moment, must, num, type Of, or, text } from '../../../runtime/record.ts';
import { get, message, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Reward = {
  rewardId: must(text),
  /** All that is in it, and what the player has got of that once they have collected it. */
  bundle: list(Sku),
  rewardedBundle: list(Sku),
};
const MidReward = { ...Reward, progressPosition: num, isCollected: flag, customIconUrl: text };
const Challenge = {
  challengeId: must(text),
  /** The dynamic asset with its texts and pictures. */
  assetId: text,
  progress: num,
  goal: num,
  /** 0 for one that doesn't end by the clock. */
  endTimestampUtc: moment,
  /** What the player has done for it. Who has done nothing gets no rewards; where the server doesn't say it, everybody takes part. */
  userProgress: maybe(num),
  isFinalRewardCollected: flag,
  midRewards: list(MidReward),
  finalReward: maybe(Reward),
  /** What the arena's button does: one of the actions of in-app messages. */
  cta: { challengeCtaActionType: or(text, 'NONE'), challengeCtaActionData: text },
};
export type ClanChallenge = Of<typeof Challenge>;
export type ChallengeReward = Of<typeof Reward>;
export type ChallengeMidReward = Of<typeof MidReward>;

export const ClanChallengesInfoServer = server(
  'stage_data:clan_challenges_server_path',
  { challenges: get('v2/challenges/{clanId}', { clanId: must(text) }, { challenges: list(Challenge) }) },
  'SIMPLE',
);

/** Another member has brought the clan on. */
export const ClanChallengeMoved = message(
  'clan-challenges.moved',
  { clanId: must(text), challengeId: must(text), progress: num },
  'UNHEARD',
);
