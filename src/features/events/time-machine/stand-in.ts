import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsForGem, usualBet } from '../../../stand-in/economy.ts';
import { hears, Spun } from '../../../stand-in/events.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { sells } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { minutes } from '../../../stand-in/time.ts';
import { TimeMachineCharged, TimeMachineServer } from './server.ts';

/** The skin of each machine that has one. */
export const timeMachines: Readonly<Record<number, number>> = { 348: 0, 375: 1 };
/** By then players know what the other things beside the reels are. */
const fromLevel = 19;
const skinFor = ({ level }: Player, machine: number) => (level >= fromLevel ? timeMachines[machine] : undefined);
const [full, everyMs] = [100, minutes(5)];
/** A full battery takes about 250 spins, and what is saved is at most so many bets: together less than the machine keeps. */
const charge = { spin: 0.4, timer: 4, purchase: 40 };
const mostBets = 10;
/** A larger bet counts as the usual one. Charges are sold by that, and would bring more than they cost. */
const mostSaved = (player: Player, bet: number) => mostBets * Math.min(bet, usualBet(player));
const costOf = (player: Player, amount: number) => Math.ceil(((amount / full) * mostSaved(player, Infinity)) / coinsForGem(player));

const fresh = () => ({ battery: 0, savedWin: 0, timerEnd: clock.now() + everyMs });
const own = keeps('timeMachine', () => ({ machines: {} as Record<number, ReturnType<typeof fresh>> }));
export const timeMachineOf = (player: Player, machine: number) => (own(player).machines[machine] ??= fresh());

hears(Spun, (player, { machine, kind, bet, win }) => {
  if (skinFor(player, machine) === undefined || kind !== 'spin') return;
  const kept = timeMachineOf(player, machine);
  kept.battery = Math.min(full, kept.battery + charge.spin);
  kept.savedWin = Math.max(kept.savedWin, Math.min(win, mostSaved(player, bet)));
  tell(
    player,
    TimeMachineCharged,
    { machineId: machine, batteryProgress: kept.battery, savedWinAmount: kept.savedWin },
    { confirm: false },
  );
});

/** One option for each machine, by its number, since another device may be at another one. Nobody pays for more than the battery takes. */
sells(
  'TIME_MACHINE_BATTERY',
  (player) =>
    Object.entries(own.peek(player).machines).map(([machine, { battery }]) => {
      const amount = Math.min(charge.purchase, Math.ceil(full - battery));
      return {
        optionId: Number(machine),
        cost: costOf(player, amount),
        currency: 'GEMS',
        isLocked: amount <= 0,
        items: [item(SkuId.TIME_MACHINE_BATTERY, amount)],
      };
    }),
  {
    bought(player, { optionId, items }) {
      const kept = timeMachineOf(player, optionId);
      kept.battery = Math.min(full, kept.battery + (items[0]!.skuData.amount ?? 0));
    },
  },
);

export const timeMachineStandIn = standIn(TimeMachineServer, {
  state(player, { machineId }) {
    const skinIndex = skinFor(player, machineId);
    if (skinIndex === undefined)
      return {
        isValid: false,
        skinIndex: 0,
        batteryProgress: 0,
        batteryProgressDelta: 0,
        savedWinAmount: 0,
        timerEnd: 0,
        isTimerElapsed: false,
      };
    const kept = timeMachineOf(player, machineId);
    const isTimerElapsed = clock.now() >= kept.timerEnd;
    if (isTimerElapsed) Object.assign(kept, { battery: Math.min(full, kept.battery + charge.timer), timerEnd: clock.now() + everyMs });
    return {
      isValid: true,
      skinIndex,
      batteryProgress: kept.battery,
      batteryProgressDelta: kept.savedWin > 0 ? Math.min(kept.battery, charge.timer) : 0,
      savedWinAmount: kept.savedWin,
      timerEnd: kept.timerEnd - clock.now(),
      isTimerElapsed,
    };
  },
  reward(player, { machineId }) {
    const kept = timeMachineOf(player, machineId);
    if (skinFor(player, machineId) === undefined || kept.battery < full) refuse(409, 'The battery is not full.');
    const rewardValue = kept.savedWin;
    if (rewardValue > 0) grant(player, [item(SkuId.COINS, rewardValue)]);
    Object.assign(kept, { battery: 0, savedWin: 0 });
    return { rewardValue };
  },
});
