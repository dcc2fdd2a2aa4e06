import type { Vector2D } from '../../../engine/nodes/values.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import type { AllTimeRecord } from './model.ts';

export type ArenaTab = 'SEASONAL' | 'MACHINES';

/** The player's record of a season: challenges, medals of machines, and a market for what they pay. */
export const HallOfFame = topic('HallOfFameTopic', {
  openArena: event<{ tab?: string }>('OpenHallOfFameArena'),
  allTimeRecordBroken: event<AllTimeRecord>('ALL_TIME_RECORD_BROKEN'),
  /** With the new balance. */
  marketPointsChanged: event<number>('MARKET_POINTS_CHANGED'),
  /** The tutorial of the arena lets somebody else show its sixth step, and goes on when they answer. */
  arenaTutorialHandover: request('ARENA_TUTORIAL_HANDOVER'),
  showPromoChallengesTutorial: request('SHOW_PROMO_CHALLENGES_TAB_TUTORIAL'),
  startArenaTutorial: request('START_ARENA_TUTORIAL'),
  continueArenaTutorial: request('CONTINUE_ARENA_TUTORIAL'),
  showSlotArenaTutorial: request('SHOW_SLOT_ARENA_TUTORIAL'),
  slotArenaTutorialDone: event('SLOT_ARENA_TUTORIAL_DONE'),
  showMedalTabTutorial: request<{ position: Vector2D; isEligible: boolean }>('SHOW_MEDAL_TAB_TUTORIAL'),
  /** Offers a game of smashing ahead, and answers whether the player wants to play. */
  offerSmashAhead: request<SmashAheadOffer, boolean>('OFFER_SMASH_AHEAD', false),
});

export interface SmashAheadOffer {
  readonly points: number;
  readonly endsAt?: number;
}
