import { clock } from '../../runtime/clock.ts';
import { days } from '../../runtime/durations.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { byKey, flag, int, num } from '../../runtime/record.ts';
import { saved } from '../../runtime/settings.ts';
import type { AdsSettings } from './server.ts';

const log = logger('Ads', Category.THIRD_PARTY);

/** Saved, so that a new start of the game shortens no pause. */
const Notes = saved({ AdsLastTime: num, AdsLastWasViewed: flag, AdsDay: int, AdsShownToday: int, AdsTimesByPlacement: byKey(num) });

export class AdsCooldownState {
  readonly #notes;
  constructor(host: Host) {
    this.#notes = host.get(Notes);
  }
  /** The last film that was offered has been watched. */
  get isLastAdWasViewed(): boolean {
    return this.#notes.AdsLastWasViewed;
  }
  getCooldownRemainingMs(duration: number): number {
    return Math.max(0, this.#notes.AdsLastTime + duration - clock.now());
  }
  isCooldownActive(duration: number): boolean {
    return this.getCooldownRemainingMs(duration) > 0;
  }
  isMaxShowsReached(most: number): boolean {
    return most > 0 && this.#shownToday >= most;
  }
  isPlacementResting(placement: string, duration: number): boolean {
    return (this.#notes.AdsTimesByPlacement[placement] ?? 0) + duration > clock.now();
  }
  /** Until it is watched, an offer counts as declined. */
  offered(): void {
    Object.assign(this.#notes, { AdsLastTime: clock.now(), AdsLastWasViewed: false });
  }
  watched(placement: string): void {
    const AdsShownToday = this.#shownToday + 1;
    Object.assign(this.#notes, { AdsLastTime: clock.now(), AdsLastWasViewed: true, AdsShownToday, AdsDay: this.#today });
    this.rest(placement);
  }
  rest(placement: string): void {
    this.#notes.AdsTimesByPlacement = { ...this.#notes.AdsTimesByPlacement, [placement]: clock.now() };
  }
  get #today(): number {
    return Math.floor(clock.now() / days(1));
  }
  get #shownToday(): number {
    return this.#notes.AdsDay === this.#today ? this.#notes.AdsShownToday : 0;
  }
}

export function isVideoAdRestricted(state: AdsCooldownState, settings: AdsSettings): boolean {
  const { cooldownBetweenAds, cooldownBetweenShowedAds = cooldownBetweenAds, cooldownBetweenDeclinedAds, maxShowsPerDay } = settings;
  const cooldown = 1000 * (state.isLastAdWasViewed ? cooldownBetweenShowedAds : cooldownBetweenDeclinedAds);
  if (state.isCooldownActive(cooldown)) {
    log.info(`Ads: Video ad on cooldown, remaining: ${state.getCooldownRemainingMs(cooldown)}ms`);
    return true;
  }
  if (!state.isMaxShowsReached(maxShowsPerDay)) return false;
  log.info(`Ads: Video ad max shows per day reached: ${maxShowsPerDay}`);
  return true;
}

export function isPlacementRestricted(state: AdsCooldownState, { featureCooldown }: AdsSettings, placement: string): boolean {
  const own = featureCooldown.find((one) => one.placement === placement);
  return own !== undefined && state.isPlacementResting(placement, own.cooldown * 1000);
}
