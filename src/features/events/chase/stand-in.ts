/** The server's side: what brings steps, which prizes lie along the road, and the pass. */

import { clock } from '../../../runtime/clock.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { Bought, hears, LevelledUp, LoggedIn, Spun } from '../../../stand-in/events.ts';
import { isOn, timingOf } from '../../../stand-in/flags.ts';
import { bundle, coinsWorthBets, item } from '../../../stand-in/inventory.ts';
import { operators, picture } from '../../../stand-in/operators.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { type Order, sells, withCoinsAfter } from '../../../stand-in/sales.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { dayNumber, leavesTimeToBuy, seasonal } from '../../../stand-in/time.ts';
import { holdBonus } from '../../../store/user-bonuses/stand-in.ts';
import { StepsReceived, XHuntServer } from './server.ts';

const flag = 'xHunt';
const assetKey = 'ice_cream';
const stepsFor = { SPIN: 1, WIN: 4, LEVEL: 10, DAY: 15, SHOP: 30 } as const;
type Trigger = keyof typeof stepsFor;

const coins = (bets: number) => (player: Player) => coinsWorthBets(player, bets);
const gems = (amount: number) => () => item(SkuId.GEMS, amount);
const stops = [
  { steps: 10, free: coins(2), pass: gems(8) },
  { steps: 25, free: gems(3), pass: coins(12) },
  { steps: 50, free: coins(5), pass: gems(15) },
  { steps: 90, free: gems(6), pass: coins(25) },
  { steps: 140, free: coins(10), pass: gems(25) },
  { steps: 200, free: gems(10), pass: coins(50) },
  { steps: 280, free: coins(20), pass: gems(40) },
  { steps: 380, free: gems(20), pass: coins(90) },
  { steps: 500, free: coins(60), pass: gems(120) },
] as const;

/** By these the prizes wait for the player. */
const bundles = stops.map(({ steps, free, pass }) => ({
  steps,
  free: bundle(`chase_${steps}_free`, (player) => [free(player)]),
  pass: bundle(`chase_${steps}_pass`, (player) => [pass(player)]),
}));

/** The last chase is remembered for payments that arrive after its end. */
const lastOf = keeps('lastChase', () => ({ season: -1, steps: 0 }));
export const chaseOf = seasonal(
  'chase',
  timingOf(flag),
  () => ({ steps: 0, hasPass: false, day: 0 }),
  (player, { steps, season }) => void Object.assign(lastOf(player), { season: season.id, steps }),
);
const idOf = (season: number) => `chase-${season}`;

function hold(player: Player, season: number, { steps, ...prizes }: (typeof bundles)[number], type: 'free' | 'pass'): void {
  holdBonus(player, 'X_HUNT', prizes[type], { chaseId: idOf(season), step: steps, type, message: `Stop ${steps}` });
}

export function walk(player: Player, trigger: Trigger, added: number = stepsFor[trigger]): void {
  if (!isOn(player, flag)) return;
  const own = chaseOf(player);
  const before = own.steps;
  own.steps += added;
  for (const stop of bundles.filter(({ steps }) => before < steps && steps <= own.steps)) {
    hold(player, own.season.id, stop, 'free');
    if (own.hasPass) hold(player, own.season.id, stop, 'pass');
  }
  tell(player, StepsReceived, { chaseId: idOf(own.season.id), steps: own.steps, added, triggerId: trigger });
}
hears(Spun, (player, { kind, bet, win }) => {
  if (kind === 'spin') walk(player, 'SPIN', stepsFor.SPIN + (win >= 10 * bet ? stepsFor.WIN : 0));
});
hears(LevelledUp, (player) => walk(player, 'LEVEL'));
hears(Bought, (player, { currency, pageType }) => {
  if (currency === 'MONEY' && pageType !== 'X_HUNT_PASS') walk(player, 'SHOP');
});
hears(LoggedIn, (player) => {
  if (!isOn(player, flag)) return;
  const [own, today] = [chaseOf(player), dayNumber()];
  if (own.day === today) return;
  own.day = today;
  walk(player, 'DAY');
});

const hasItAlready = (player: Player, { season }: Order) => chaseOf(player).season.id === season && chaseOf(player).hasPass;
sells(
  'X_HUNT_PASS',
  (player) => {
    const { hasPass, season } = chaseOf(player);
    const isForSale = isOn(player, flag) && !hasPass && leavesTimeToBuy(season);
    return isForSale ? [{ cost: 4.99, items: [item(SkuId.COINS, coinsFor(player, 2))], season: season.id }] : [];
  },
  {
    isTheirs: hasItAlready,
    asPaid(player, order) {
      const { season } = chaseOf(player);
      return withCoinsAfter(season.id === order['season'] ? season.endsAt : 0, player, order);
    },
    // The payment counts for the chase in which it was begun, even if another one runs by now.
    bought(player, order) {
      const { season } = order;
      const [own, last] = [chaseOf(player), lastOf(player)];
      if (hasItAlready(player, order)) return;
      if (own.season.id === season) own.hasPass = true;
      const reached = own.season.id === season ? own.steps : last.season === season ? last.steps : 0;
      for (const stop of bundles) if (stop.steps <= reached) hold(player, Number(season), stop, 'pass');
    },
  },
);

operators({
  assets: {
    [`xhunt_triggers_${assetKey}`]: [
      picture('SPIN_icon', 'XHunt/Triggers/spin'),
      picture('WIN_icon', 'XHunt/Triggers/win'),
      picture('LEVEL_icon', 'XHunt/Triggers/level'),
      picture('DAY_icon', 'XHunt/Triggers/day'),
      picture('SHOP_icon', 'XHunt/Triggers/shop'),
    ],
  },
});

export const chaseStandIn = standIn(XHuntServer, {
  chases: (player) => ({ chases: isOn(player, flag) ? [{ chaseId: idOf(chaseOf(player).season.id) }] : [] }),
  chase(player, { chaseId }) {
    const { steps, hasPass, season } = chaseOf(player);
    if (!isOn(player, flag) || chaseId !== idOf(season.id)) return {};
    return {
      chase: {
        steps,
        hasPass,
        remainingTimeMs: season.endsAt - clock.now(),
        milestones: stops.map(({ steps: stepsRequired }) => ({ stepsRequired })),
      },
      configuration: {
        assetKey,
        milestones: stops.map(({ free, pass }) => ({
          prizes: [
            { type: 'FREE' as const, rewards: [free(player)] },
            { type: 'PASS' as const, rewards: [pass(player)] },
          ],
        })),
        triggers: (Object.keys(stepsFor) as Trigger[]).map((triggerId) => ({ triggerId, steps: stepsFor[triggerId] })),
        showTriggerScreen: true,
        showPaymentScreen: true,
      },
    };
  },
});
