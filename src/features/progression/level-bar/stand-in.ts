/** The server's side: which levels stand on the bar, their missions, and the booster that doubles their coins. */

import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { isUnlocked } from '../../../stand-in/calendar.ts';
import { economy, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { grant, grants, item } from '../../../stand-in/inventory.ts';
import { operators } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { seasonAt } from '../../../stand-in/time.ts';
import { levelCoinsOf, rewardFor } from '../level-up/stand-in.ts';
import { LevelBarServer, MissionChanged } from './server.ts';

/** Levels on the bar: some that lie behind the player, and what comes. */
const [behind, ahead] = [3, 21];
const bannerDays = { firstDay: 0, days: 7, everyDays: 7 };

const hasMission = (level: number) => level % 5 === 2 || level % 5 === 4;
const goalAt = (level: number) => ({ targetAccumulatedWinAmount: 30 * usualBet({ level }), spinLimit: 40 });
const prizeAt = (level: number) => [item(SkuId.COINS, 2 * economy.levelGift(level)), item(SkuId.GEMS, 3 + Math.floor(level / 10))];

export const levelBarOf = keeps('levelBar', () => ({
  achieved: [] as number[],
  level: 0,
  coinsGained: 0,
  spinsLeft: 0,
  hasHadBooster: false,
}));

/** Whoever runs out of spins, or comes to another level, begins anew. */
function attemptOf(player: Player) {
  const own = levelBarOf(player);
  if (own.level !== player.level) Object.assign(own, { level: player.level, coinsGained: 0, spinsLeft: goalAt(player.level).spinLimit });
  return own;
}

hears(Spun, (player, { kind, win }) => {
  const { level } = player;
  if (!isUnlocked(player, 'LevelBar') || !hasMission(level) || levelBarOf.peek(player).achieved.includes(level)) return;
  const own = attemptOf(player);
  const goal = goalAt(level);
  if (kind === 'spin' && own.spinsLeft === 0) Object.assign(own, { coinsGained: 0, spinsLeft: goal.spinLimit });
  if (kind === 'spin') own.spinsLeft--;
  own.coinsGained += win;
  const isAchieved = own.coinsGained >= goal.targetAccumulatedWinAmount;
  if (isAchieved) {
    own.achieved.push(level);
    grant(player, prizeAt(level));
  }
  const { coinsGained, spinsLeft } = own;
  tell(player, MissionChanged, { level, coinsGained, spinsLeft, status: isAchieved ? 'ACHIEVED' : 'IN_PROGRESS' }, { confirm: false });
});

function missionAt(player: Player, level: number) {
  if (!hasMission(level)) return undefined;
  const goal = goalAt(level);
  const isAchieved = levelBarOf(player).achieved.includes(level);
  const { coinsGained, spinsLeft } = level === player.level ? attemptOf(player) : { coinsGained: 0, spinsLeft: goal.spinLimit };
  return { missionInfo: { goal }, coinsGained, spinsLeft, status: isAchieved ? 'ACHIEVED' : 'IN_PROGRESS', rewards: prizeAt(level) };
}

/** Its amount is in seconds. */
const booster = item(SkuId.LEVEL_COINS_BOOSTER, 1800);
grants(SkuId.LEVEL_COINS_BOOSTER, (player, { amount = 0 }) => {
  const own = levelCoinsOf(player);
  own.doubledUntil = Math.max(clock.now(), own.doubledUntil) + amount * 1000;
});
/** The first one is a present. */
const boosterPrice = (player: Player) =>
  levelBarOf(player).hasHadBooster ? ({ cost: 25, currency: 'GEMS' } as const) : ({ cost: 0, currency: 'FREE' } as const);
sells('LEVEL_BAR_COINS_BOOSTER', (player) => [{ ...boosterPrice(player), items: [booster] }], {
  bought: (player) => void (levelBarOf(player).hasHadBooster = true),
});
sells('LEVEL_BAR_EXTEND_COINS_BOOSTER', [{ cost: 15, currency: 'GEMS', items: [booster] }]);

operators({
  assets: {
    level_bar_banner: [
      { name: 'banner', kind: 'IMAGE', data: 'LevelBar/banner' },
      { name: 'title', kind: 'TEXT', data: 'levelBar_banner' },
    ],
  },
});

export const levelBarStandIn = standIn(LevelBarServer, {
  info(player) {
    const first = Math.max(1, player.level - behind);
    const { doubledUntil } = levelCoinsOf(player);
    const levels = Array.from({ length: player.level + ahead - first }, (_, i) => {
      const level = first + i;
      const { levelType, coins, levelBarRewards } = rewardFor(player, level);
      // A super level names what its popup hands over. The gift of every level comes on top.
      const rewards = levelBarRewards.length > 0 ? levelBarRewards : [item(SkuId.COINS, coins)];
      return { level, type: levelType, rewards, mission: missionAt(player, level) };
    });
    const left = doubledUntil - clock.now();
    return {
      info: {
        level: player.level,
        levels,
        boosters: left > 0 ? { coins: { endsAt: left, multiplier: 2 } } : {},
        banners: [{ assetId: 'level_bar_banner', priority: 1, endsInMs: seasonAt(bannerDays).endsAt - clock.now(), showTimer: false }],
      },
    };
  },
});
