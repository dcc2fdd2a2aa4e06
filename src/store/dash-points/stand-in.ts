/** The server's side of every pass. A feature declares its own with `pass` in its stand-in, and says what earns points. */

import { clock } from '../../runtime/clock.ts';
import type { Of } from '../../runtime/record.ts';
import { declareOnce } from '../../stand-in/declare-once.ts';
import { bundle, bundleOf, grant, type Item, type Items } from '../../stand-in/inventory.ts';
import { tell } from '../../stand-in/people.ts';
import { keeps, type Player } from '../../stand-in/player.ts';
import { refuse } from '../../stand-in/refusal.ts';
import { standIn } from '../../stand-in/stand-in.ts';
import { type Season, seasonal, type Timing } from '../../stand-in/time.ts';
import type { DashPointsFeature } from './dash-points.ts';
import { DashPointsServer, stateMessage, updateMessage } from './server.ts';
import type { DashPointsRewardState, DashPointsRewardsType, DashPointsStateRecord } from './state.ts';

interface Prize {
  readonly points: number;
  readonly items: Items;
  /** FREE unless said. */
  readonly type?: DashPointsRewardsType;
  readonly isPromo?: boolean;
  /** Only within these ms after the season's beginning. */
  readonly from?: number;
  readonly until?: number;
}
interface Rules {
  readonly feature: DashPointsFeature;
  readonly timing: Timing | ((player: Player) => Timing);
  readonly assetId: string;
  readonly track: readonly Prize[];
  readonly isOn: (player: Player) => boolean;
  /** Prizes wait until the player takes them. Else they are paid as soon as they are reached. */
  readonly isCollectedByHand?: boolean;
  /** Prizes that the player takes wait in another service, by ids of its own: `{ hold: holdArenaReward, pay: collectArenaReward }`. */
  readonly heldBy?: {
    readonly hold: (player: Player, bundle: string) => number;
    readonly pay: (player: Player, id: number) => unknown;
  };
}

export function pass({ feature, timing, assetId, track, isOn, heldBy, isCollectedByHand = heldBy !== undefined }: Rules) {
  const { featureName } = feature;
  const [updated, changed] = [updateMessage(feature.updateMessage), stateMessage(feature.stateMessage)];
  declareOnce('pass', featureName);
  const stops = track.map(({ items, type = 'FREE', ...prize }, i) => ({
    ...prize,
    type,
    bundle: bundle(`${featureName}_pass_${i}`, items),
  }));
  type Stop = (typeof stops)[number];
  const mine = seasonal(
    `pass of ${featureName}`,
    timing,
    () => ({
      points: 0,
      purchasedType: 'FREE' as DashPointsRewardsType,
      collected: [] as string[],
      missed: [] as string[],
      held: {} as Record<string, number>,
    }),
    // What was earned is not lost with the season.
    (player, last) => {
      for (const stop of stops) if (stateOf(stop, last) === 'COLLECT_AVAILABLE') pay(player, stop, last);
      lastOf(player).season = last;
    },
  );
  /** For a payment that began in the last season. */
  const lastOf = keeps(`last pass of ${featureName}`, (): { season?: Mine & { readonly season: Season } } => ({}));
  type Mine = Pick<ReturnType<typeof mine>, 'points' | 'purchasedType' | 'collected' | 'missed' | 'held'>;
  const itemsOf = (player: Player, { bundle }: Stop): readonly Item[] => bundleOf(player, bundle) ?? [];

  function stateOf({ type, points, bundle }: Stop, own: Mine): DashPointsRewardState {
    if (own.collected.includes(bundle)) return 'COLLECTED';
    if ((type === 'PAID' || type === 'PAID_PLUS') && type !== own.purchasedType) return 'LOCKED';
    return points <= own.points && !own.missed.includes(bundle) ? 'COLLECT_AVAILABLE' : 'NOT_REACHED';
  }

  function pay(player: Player, stop: Stop, { held }: Mine): readonly Item[] {
    const id = held[stop.bundle];
    if (id === undefined || !heldBy) return grant(player, itemsOf(player, stop));
    heldBy.pay(player, id);
    return itemsOf(player, stop);
  }

  /** The season has been settled without this track. */
  function payLate(player: Player, type: 'PAID' | 'PAID_PLUS', last: Mine): void {
    if (last.purchasedType === 'PAID_PLUS' || last.purchasedType === type) return;
    last.purchasedType = type;
    for (const stop of stops) if (stop.type === type && stateOf(stop, last) === 'COLLECT_AVAILABLE') pay(player, stop, last);
  }

  /** What can be taken now gets its id. */
  function holdOpen(player: Player, own: Mine): void {
    for (const stop of heldBy ? stops : [])
      if (own.held[stop.bundle] === undefined && stateOf(stop, own) === 'COLLECT_AVAILABLE')
        own.held[stop.bundle] = heldBy!.hold(player, stop.bundle);
  }

  function recordOf(player: Player): Of<typeof DashPointsStateRecord> | undefined {
    if (!isOn(player)) return undefined;
    const own = mine(player);
    const { id, startsAt, endsAt } = own.season;
    return {
      seasonId: id,
      endsAt,
      points: own.points,
      assetId,
      purchasedType: own.purchasedType,
      milestones: stops.map((stop) => ({
        points: stop.points,
        type: stop.type,
        bundle: stop.bundle,
        state: stateOf(stop, own),
        isPromo: stop.isPromo ?? false,
        startsAt: startsAt + (stop.from ?? 0),
        endsAt: stop.until === undefined ? 0 : startsAt + stop.until,
        isMissed: own.missed.includes(stop.bundle),
        assetId: '',
        rewardId: stateOf(stop, own) === 'COLLECT_AVAILABLE' ? String(own.held[stop.bundle] ?? '') : '',
      })),
    };
  }

  function take(player: Player, stop: Stop): readonly Item[] {
    const own = mine(player);
    own.collected.push(stop.bundle);
    return pay(player, stop, own);
  }

  function tellState(player: Player): void {
    const record = recordOf(player);
    if (record) tell(player, changed, record);
  }

  const inSeason = (player: Player, id: number) => [mine(player), lastOf(player).season].find((one) => one?.season.id === id);

  const made = {
    mine,
    recordOf,
    pointsIn: (player: Player, seasonId: number): number => inSeason(player, seasonId)?.points ?? 0,
    /** Which track the player has in this season, or had in the last one, by its id. */
    typeIn(player: Player, seasonId = mine(player).season.id): DashPointsRewardsType | undefined {
      return inSeason(player, seasonId)?.purchasedType;
    },
    /** What has been earned is paid at once or waits, by the rules of the pass. */
    addPoints(player: Player, points: number): void {
      if (!isOn(player) || points <= 0) return;
      const own = mine(player);
      const before = own.points;
      own.points += points;
      const reached = stops.filter((stop) => before < stop.points && stop.points <= own.points);
      for (const { until, bundle } of reached)
        if (until !== undefined && clock.now() >= own.season.startsAt + until) own.missed.push(bundle);
      const open = isCollectedByHand ? [] : reached.filter((stop) => stateOf(stop, own) === 'COLLECT_AVAILABLE');
      const rewards = open.flatMap((stop) => take(player, stop));
      const update = { seasonId: own.season.id, points: own.points, rewards }; // who celebrates prizes reads them from here
      tell(player, updated, update);
      if (!heldBy || reached.length === 0) return;
      holdOpen(player, own);
      tellState(player);
    },
    /** For `heldBy`: the prize with this id has been collected, wherever that was. */
    heldIsCollected(player: Player, id: number): void {
      const own = mine(player);
      const bundle = Object.keys(own.held).find((one) => own.held[one] === id);
      if (bundle === undefined || own.collected.includes(bundle)) return;
      own.collected.push(bundle);
      tellState(player);
    },
    /**
     * A track has been bought: `PAID_PLUS` after `PAID` is an upgrade, never the other way round. With `seasonId` it was sold
     * for what that season had brought so far, and pays just that if the season has ended before the payment has come.
     */
    buy(player: Player, type: 'PAID' | 'PAID_PLUS', seasonId?: number): void {
      const own = mine(player);
      const last = lastOf(player).season;
      if (last && last.season.id === seasonId && own.season.id !== seasonId) return payLate(player, type, last);
      if (own.purchasedType !== 'PAID_PLUS' && own.purchasedType !== type) {
        // What waits on the track that the player leaves would be locked.
        for (const stop of stops)
          if (stop.type === own.purchasedType && stop.type !== 'FREE' && stateOf(stop, own) === 'COLLECT_AVAILABLE') take(player, stop);
        own.purchasedType = type;
        // The payment has come after the last season was settled: what the track would have brought is paid at once.
        if (clock.now() >= own.season.endsAt)
          for (const stop of stops) if (stop.type === type && stateOf(stop, own) === 'COLLECT_AVAILABLE') take(player, stop);
        holdOpen(player, own);
      }
      tellState(player);
    },
    collect(player: Player, points: number, bundleId: string): readonly Item[] {
      const own = mine(player);
      const stop = stops.find((one) => one.points === points && one.bundle === bundleId);
      if (!stop || !isOn(player) || stateOf(stop, own) !== 'COLLECT_AVAILABLE') return [];
      const items = take(player, stop);
      tellState(player);
      return items;
    },
  };
  passes.set(featureName, made);
  return made;
}
const passes = new Map<string, ReturnType<typeof pass>>();
const passNamed = (name: string) => passes.get(name) ?? refuse(404, `There is no pass of ${name}.`);

export const dashPointsStandIn = standIn(DashPointsServer, {
  state: (player, { featureName }) => passNamed(featureName).recordOf(player),
  collect(player, { featureName, points, bundleId }) {
    const own = passNamed(featureName);
    const rewards = own.collect(player, points, bundleId);
    return { state: own.recordOf(player), rewards };
  },
});
