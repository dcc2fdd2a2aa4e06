import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { economy } from '../../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { UserInfoServer } from './server.ts';

/** Levels that are reached and not paid yet, the lowest first. */
const unpaidOf = keeps('levelUps', (): number[] => []);
hears(LevelledUp, (player, { level }) => void unpaidOf(player).push(level));

const userLevelOf = (player: Player) => (unpaidOf(player)[0] ?? player.level + 1) - 1;

/** Until when levels pay twice the coins. */
export const levelCoinsOf = keeps('levelCoins', () => ({ doubledUntil: 0 }));

/** Every fifth level is a super level, and a big one lies between two of them. The first ones are super, too: each is news to a newcomer. */
export function rewardFor(player: Player, level: number) {
  const levelType = level < 5 || level % 5 === 0 ? 'SUPER' : level % 5 === 3 ? 'BIG' : 'REGULAR';
  const coins = economy.levelGift(level) * (levelCoinsOf(player).doubledUntil > clock.now() ? 2 : 1);
  return {
    levelType,
    isLevelBarActive: true,
    coins: levelType === 'BIG' ? 2 * coins : coins,
    clubPoints: 10 + level,
    levelBarRewards: levelType === 'SUPER' ? [item(SkuId.COINS, 4 * coins), item(SkuId.GEMS, 5 + level)] : [],
    maxBet: economy.bets.findLast((bet) => bet.level === level)?.bet,
  };
}

operators({ on: ['levelUpTooltip', 'LevelBar'] });

export const levelUpStandIn = standIn(UserInfoServer, {
  userInfo: (player) => ({ userLevel: userLevelOf(player) }),
  doLevelUp(player) {
    const level = unpaidOf(player).shift();
    if (level === undefined) return { userLevel: player.level };
    const reward = rewardFor(player, level);
    grant(player, [item(SkuId.COINS, reward.coins), item(SkuId.GLIM_CLUB_POINTS, reward.clubPoints), ...reward.levelBarRewards]);
    return { userLevel: level, reward };
  },
});
