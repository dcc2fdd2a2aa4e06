import { slot } from '../framework/slots.ts';
import { event, request, topic } from '../runtime/bus.ts';

export interface BetInfo {
  readonly totalBet: number;
  readonly maxTotalBet: number;
}

/** What goes on in the open machine. */
export interface SlotActivity {
  readonly areFreespinsActive: boolean;
  readonly areRespinsActive: boolean;
  readonly areAnyBonusesActive: boolean;
  readonly isReelsStopped: boolean;
}

export const Machine = topic('GB.Machines', {
  ready: event<{ machine: number }>('SlotReady'),
  spinStarted: event<{ machine: number; bet: number }>('SpinStarted'),
  answered: event<{ machine: number; win: number; bet: number }>('ResponseReceived'),
  /** The player may spin again. */
  spinEnded: event<{ machine: number }>('SpinFinished'),
  activities: event<SlotActivity>('SlotActivities'),
  betChanged: event<BetInfo>('TotalBetChanged'),
  /** Takes the player to another machine, or home. */
  leave: event<{ to?: number }>('BackToLobby'),
  /** The player wants to spin and has too few coins. Whoever sells some says whether he has more now. */
  tooFewCoins: request<{ totalBet: number }, boolean>('InsufficientBalance', false),
});

/** The bar at the top of the open machine, and the columns beside the reels (a row below them on an upright screen). */
export const MachineTopSlot = slot('machineTop');
export const MachineLeftSlot = slot('machineLeft');
export const MachineRightSlot = slot('machineRight');
