/** The daily dashes: missions of one day, the super dash behind them, and the pass that all of them feed. */

import { Machines, type SlotActivity } from '../../../machine/api.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import type { Life } from '../../../runtime/life.ts';
import { Observable } from '../../../runtime/observable.ts';
import type { TransactionSourceType } from '../../../runtime/server/kinds.ts';
import type { SourceFor } from '../../../runtime/signal.ts';
import { type SyncContext, updated } from '../../../runtime/turns.ts';
import type { Sku } from '../../../store/rewards/api.ts';
import type { SharpDasherState } from './super/sharp-dasher.ts';

/** To which set a mission belongs, and with it its tooltip, icon and card. */
export type DashesMissionType = 'REGULAR' | 'POWER' | 'SUPER';

/** Where only one mission can be shown, the highest leads that is available. */
export const missionPriority = { REGULAR: 2, POWER: 1, SUPER: 0 } as const satisfies Record<DashesMissionType, number>;

/** A tooltip that wants to be shown over the machine's icon. It ends with `until`, at the latest. */
export type DashesTooltip = { readonly until?: Life } & (
  | { readonly type: 'HURRY_UP'; readonly expiration: number }
  | { readonly type: 'ONE_MISSION_LEFT' | 'DASH_MARKET' }
  | { readonly type: 'MISSION' | 'MISSION_HOVER'; readonly missionDescription: string; readonly missionType: DashesMissionType }
);

export interface FinishedDash {
  readonly rewardId: string;
  readonly bundleId: string;
  /** Where the reward itself says what it brings. */
  readonly rewards?: readonly Sku[];
  /** Of the super dash only; asked when it has been paid. */
  readonly superDash?: () => SuperDash | Promise<SuperDash>;
}
export interface SuperDash {
  /** What the next one asks for. */
  readonly nextDash?: string | undefined;
  /** Before and after this one was collected. */
  readonly boosters?: { readonly previous: SharpDasherState; readonly current: SharpDasherState } | undefined;
}

/** Whether the arena has anything to show today. Nothing while nobody knows. */
export const isArenaOpen = perSession(() => new Observable<boolean | undefined>(undefined));

/** What the parts of the dashes tell each other. */
export const Dashes = topic('GB.Dashes', {
  collectStarted: event('CollectStarted'),
  collectFinished: event('CollectFinished'),
  /** Pays a finished dash and celebrates it. Answers whether there was anything left to pay. */
  collect: request<FinishedDash, boolean>('CollectRequest', false),
  /** Of the arena: the missions of the day, or the prizes of the pass. */
  arenaTabChanged: event<{ tab: 'DASHES' | 'REWARDS' }>('ArenaTabChanged'),
  openArena: request<{ target?: 'NONE' | 'SHARP_DASHER' | 'REWARDS' | 'MARKET' }>('OpenArena'),
  /** The booster of the super dash is over, and its panel has folded away. */
  boosterCollapsed: event('SharpDasherCollapsed'),
  /** The market wants its tooltip over the machine's icon. */
  dashMarket: event('DashMarketEvent'),
  /** Tooltips over the machine's icon wait until the next `unlockTooltips`. */
  lockTooltips: event('LockTooltipsEvent'),
  unlockTooltips: event('UnlockTooltipsEvent'),
  /** Where a challenge is drawn. */
  challengePosition: event<{
    readonly PositionX: number;
    readonly PositionY: number;
    readonly ScaleX: number;
    readonly ScaleY: number;
    readonly IsSuperChallenge?: boolean;
  }>('ChallengePosition'),
});

export const DashesMachineIcon = topic('GB.Dashes.MachineIcon', {
  updateStarted: event('MachineIconUpdateStarted'),
  updateFinished: event('MachineIconUpdateFinished'),
});

/** How far a mission is whose player has run out of spins, from 0 to 100. */
export interface DashesExtendSpinsRequest {
  readonly progress: number;
}
const challengesTopic = {
  updateStarted: event('STATE_UPDATE_STARTED_NOTIFICATION'),
  updateFinished: event('STATE_UPDATE_FINISHED_NOTIFICATION'),
  /** Offers more spins for the mission that has run out of them, and answers whether the player has bought some. */
  extendSpins: request<DashesExtendSpinsRequest, boolean>('EXTEND_SPINS_REQUEST', false),
};
export const RegularChallenges = topic('GB_DASHES_REGULAR_CHALLENGES_TOPIC', challengesTopic);
export const SuperChallenges = topic('GB_DASHES_SUPER_CHALLENGES_TOPIC', challengesTopic);

export const DashesBar = topic('GB_DASHES_BAR_TOPIC', {
  openInfo: request('OPEN_INFO_NOTIFICATION'),
  /** Sells the better tracks of the pass. Answers whether one has been bought. */
  purchase: request<{ source: TransactionSourceType }, boolean>('PURCHASE_REQUEST', false),
});

/** The shop behind the last prize. These reach it while the prizes of the pass are on the screen. */
export const DashMarket = topic('GB_DASH_MARKET_TOPIC', {
  /** The prizes make room for it, one after the other, or at once. */
  open: event('OPEN_NOTIFICATION'),
  openImmediately: event('OPEN_IMMEDIATELY_NOTIFICATION'),
  close: event('CLOSE_NOTIFICATION'),
  scrollToRightEnd: event('SCROLL_TO_RIGHT_END_NOTIFICATION'),
  /** Told after `openImmediately`. */
  itemsHidden: event('ITEMS_HIDDEN_NOTIFICATION'),
});

/** Make these when a screen starts: they listen from then on, and `await collected(host)` waits while something goes on. */
export const collectSync = (host: Host): SyncContext => updated(host, Dashes.collectStarted, Dashes.collectFinished);
export const machineIconSync = (host: Host): SyncContext =>
  updated(host, DashesMachineIcon.updateStarted, DashesMachineIcon.updateFinished);
export const regularChallengesSync = (host: Host): SyncContext =>
  updated(host, RegularChallenges.updateStarted, RegularChallenges.updateFinished);
export const superChallengesSync = (host: Host): SyncContext =>
  updated(host, SuperChallenges.updateStarted, SuperChallenges.updateFinished);

const quiet: SourceFor<SlotActivity, Host> = {
  add: (listener, host) =>
    Machines.activities.add((now) => (now.areAnyBonusesActive || now.areAnyPopupsLeft ? undefined : listener(now)), host),
};
/** A spin, or a bonus without one: the player has come back to it. */
const busy: SourceFor<unknown, Host> = {
  add(listener, host) {
    let isBusy = false;
    const begin = () => {
      isBusy = true;
      return listener(undefined);
    };
    const heard = [
      Machines.spinStarted.add(begin, host),
      Machines.activities.add((now) => {
        if (now.areAnyBonusesActive && !isBusy) return begin();
        isBusy = now.areAnyBonusesActive || now.areAnyPopupsLeft;
        return undefined;
      }, host),
    ];
    return { dispose: () => heard.forEach((one) => one.dispose()) };
  },
};
/** From then until neither a bonus nor a popup of the machine is left. */
export const machineActivitySync = (host: Host): SyncContext => updated(host, busy, quiet);
