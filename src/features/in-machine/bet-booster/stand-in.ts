import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsForGem, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { isOn, onlyFor } from '../../../stand-in/flags.ts';
import { grant, grants, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours } from '../../../stand-in/time.ts';
import { AverageBet, BetBoosterChanged, BetBoosterServer } from './server.ts';

onlyFor('BetBooster', ({ level }) => level >= 8);

const [boostPercent, freeSpinsMachines] = [20, [7, 361, 573, 585, 664]];
/** Sold by its spins: its time only ends one that has been forgotten. */
export const hotBets = item(SkuId.BET_BOOSTER, { percent: boostPercent, spins: 50, durationMillis: hours(48) });

const none = { endTime: 0, spinsLeft: 0, processed: 0, totalBoostAmount: 0, totalWinAmount: 0 };
export const boosterOf = keeps('betBooster', () => ({ ...none, bets: 0, spun: 0 }));

const modelOf = (player: Player) => {
  const { endTime, spinsLeft, processed, totalBoostAmount, totalWinAmount } = boosterOf(player);
  return {
    isActive: spinsLeft > 0 && endTime > clock.now(),
    endTime: Math.max(0, endTime - clock.now()),
    boostPercent: endTime > 0 ? boostPercent : 0,
    spinsLeft,
    winsLeft: 0,
    spinsUsage: { processed, max: processed + spinsLeft },
    totalBoostAmount,
    totalWinAmount,
    boostFreeSpinsMachineIds: freeSpinsMachines,
  };
};

grants(SkuId.BET_BOOSTER, (player, { spins = 50, durationMillis = hours(2) }) => {
  const own = boosterOf(player);
  const isRunning = own.spinsLeft > 0 && own.endTime > clock.now();
  if (!isRunning) Object.assign(own, none);
  own.spinsLeft += Number(spins);
  own.endTime = clock.now() + Number(durationMillis);
  tell(player, BetBoosterChanged, modelOf(player));
});
/** What it brings at the usual bet, in bets. Whoever plays for less than it would cost pays less. */
const brings = 9.5;
const priceFor = (player: Player) => Math.min(30, Math.ceil((brings * usualBet(player)) / coinsForGem(player)));
sells('BET_BOOSTER', (player) => [{ cost: priceFor(player), currency: 'GEMS', items: [hotBets] }]);

hears(Spun, (player, { machine, kind, bet, win }) => {
  if (!isOn(player, 'BetBooster')) return;
  const own = boosterOf(player);
  if (kind === 'spin') [own.bets, own.spun] = [own.bets + bet, own.spun + 1];
  const isBoosted = own.spinsLeft > 0 && own.endTime > clock.now() && (kind === 'spin' || freeSpinsMachines.includes(machine));
  if (!isBoosted) return;
  const more = Math.floor((win * boostPercent) / 100);
  if (more > 0) grant(player, [item(SkuId.COINS, more)]);
  own.totalBoostAmount += more;
  own.totalWinAmount += win;
  if (kind === 'spin') [own.spinsLeft, own.processed] = [own.spinsLeft - 1, own.processed + 1];
  tell(player, BetBoosterChanged, modelOf(player));
});

export const betBoosterStandIn = standIn(BetBoosterServer, {
  state(player) {
    const averageBet = Math.round(usualBet(player) * 1.4);
    tell(player, AverageBet, { groupId: `level-${Math.floor(player.level / 10)}`, averageBet: { id: 'bets', averageBet } });
    return modelOf(player);
  },
});
