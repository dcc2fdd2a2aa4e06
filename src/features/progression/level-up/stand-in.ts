import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { isUnlocked } from '../../../stand-in/calendar.ts';
import { economy } from '../../../stand-in/economy.ts';
import { hears, LevelledUp } from '../../../stand-in/events.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { UserInfoServer } from './server.ts';

/** Levels that are reached and not paid yet, the lowest first. */
const unpaidOf = keeps('levelUps', (): number[] => []);
hears(LevelledUp, (player, { level }) => {
  unpaidOf(player).push(level);
  if (doublesNow(player)) keepDoubled(player, level);
});

const userLevelOf = (player: Player) => (unpaidOf(player)[0] ?? player.level + 1) - 1;

/** Until when levels pay twice the coins, and those that have done so or will: some are paid later. */
export const levelCoinsOf = keeps('levelCoins', (): { doubledUntil: number; doubled?: number[] } => ({ doubledUntil: 0 }));
const doublesNow = (player: Player): boolean => levelCoinsOf.peek(player).doubledUntil > clock.now();
function keepDoubled(player: Player, level: number): void {
  const own = levelCoinsOf(player);
  if (!own.doubled?.includes(level)) (own.doubled ??= []).push(level);
}
const isDoubled = (player: Player, level: number): boolean =>
  (levelCoinsOf.peek(player).doubled?.includes(level) ?? false) || (level > userLevelOf(player) && doublesNow(player));

/** What a level will pay, or has paid. Every fifth level is a super level, and a big one lies between two of them. The first ones are super, too: each is news to a newcomer. */
export function rewardFor(player: Player, level: number) {
  const levelType = level < 5 || level % 5 === 0 ? 'SUPER' : level % 5 === 3 ? 'BIG' : 'REGULAR';
  const coins = economy.levelGift(level) * (isDoubled(player, level) ? 2 : 1);
  const barCoins = levelType === 'SUPER' ? 4 * coins : 0;
  // The bar's own popup tells what the bar brings. Without it there is only the sum that the news of the level names.
  const isLevelBarActive = isUnlocked(player, 'LevelBar');
  return {
    levelType,
    isLevelBarActive,
    coins: (levelType === 'BIG' ? 2 * coins : coins) + (isLevelBarActive ? 0 : barCoins),
    clubPoints: 10 + level,
    levelBarRewards: isLevelBarActive && barCoins > 0 ? [item(SkuId.COINS, barCoins), item(SkuId.GEMS, 5 + Math.floor(level / 10))] : [],
    maxBet: economy.bets.findLast((bet) => bet.level === level)?.bet,
  };
}

operators({ on: ['levelUpTooltip', 'LevelBar'] });

export const levelUpStandIn = standIn(UserInfoServer, {
  userInfo: (player) => ({ userLevel: userLevelOf(player) }),
  doLevelUp(player) {
    const [level] = unpaidOf(player);
    if (level === undefined) return { userLevel: player.level };
    const reward = rewardFor(player, level);
    if (isDoubled(player, level)) keepDoubled(player, level);
    unpaidOf(player).shift();
    grant(player, [item(SkuId.COINS, reward.coins), item(SkuId.GLIM_CLUB_POINTS, reward.clubPoints), ...reward.levelBarRewards]);
    return { userLevel: level, reward };
  },
});
