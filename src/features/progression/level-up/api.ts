import { event, request, topic } from '../../../runtime/bus.ts';
import { perSession } from '../../../runtime/host.ts';
import type { Life } from '../../../runtime/life.ts';
import { Gate } from '../../../runtime/turns.ts';
import type { LevelUpReward } from './server.ts';

export const LevelUp = topic('LEVEL_UP', {
  /** With the new level. */
  started: event<number>('LEVEL_UP_STARTED'),
  /** The server has been asked for a level's reward; it may have had none. */
  progressChanged: event<{ level: number; reward: LevelUpReward | undefined }>('LevelProgressChanged'),
  /** Answers when all that the levels so far bring has been shown. */
  waitForLevelUp: request('WaitForLevelUp'),
  /** Answered with true by a feature that leads the player to new machines itself. */
  isMachineUnlockedSuppressed: request<void, boolean>('IsMachineUnlockedSuppressed', false),
  /** For the loyalty programme: what a level is worth in it, and how its points look. */
  promotionData: request<{ level: number }, LevelUpPromotion | undefined>('GetLevelUpPromotionData'),
});

export interface LevelUpPromotion {
  readonly pxsPoints: number;
  readonly picture: string;
}

/** A feature that must not be interrupted keeps the level-up's popups back. */
class LevelUpPopupAllower {
  #gate = new Gate(true);

  /** Those who have waited so far go on. */
  disallowShowing(): void {
    this.allowShowing();
    this.#gate = new Gate();
  }
  allowShowing(): void {
    this.#gate.isOpen = true;
  }
  waitForAllow(life: Life): Promise<void> {
    return this.#gate.wait(life);
  }
}
export const levelUpPopupAllower = perSession(() => new LevelUpPopupAllower());
