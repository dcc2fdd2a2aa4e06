import { flag, int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const LevelUpReward = {
  coins: num,
  clubPoints: int,
  isLevelBarActive: flag,
  /** "SUPER", "BIG", or another. */
  levelType: text,
  levelBarRewards: list(Sku),
  /** The highest bet, if this level has raised it. */
  maxBet: maybe(num),
};
export type LevelUpReward = Of<typeof LevelUpReward>;

/** `userLevel` is the level up to which rewards are paid. The level in the wallet runs ahead of it. */
export const UserInfoServer = server('stage_data:user_info_service_path', {
  userInfo: get('user/level', {}, { userLevel: must(int) }),
  /** Pays for the next level that the player has reached, if there is one. */
  doLevelUp: post('user/level-up', {}, { userLevel: must(int), reward: maybe(LevelUpReward) }, { hasGuid: true }),
});
