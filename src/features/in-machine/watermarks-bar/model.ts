import { Category, logger } from '../../../runtime/log.ts';
import { type DashPointsState } from '../../../store/dash-points/api.ts';
import type { Watermark } from './server.ts';

const log = logger('WatermarksBar', Category.FEATURE);

interface WatermarksBarSettings {
  /** So long before its end, the bar calls the player. */
  readonly alertStateThresholdTimeMinutes: number;
}
export const defaultSettings: WatermarksBarSettings = { alertStateThresholdTimeMinutes: 120 };

export function settingsFrom(watermarksBar: { readonly alertStateThresholdTime: number } | undefined): WatermarksBarSettings {
  const missing = !watermarksBar ? 'watermarksBar' : !watermarksBar.alertStateThresholdTime && 'alertStateThresholdTime';
  if (!missing) return { alertStateThresholdTimeMinutes: watermarksBar!.alertStateThresholdTime };
  log.warn(`No ${missing} data in game settings. Returned default model`);
  return defaultSettings;
}

export interface WatermarksBarModel {
  readonly pass: DashPointsState;
  readonly watermark: Watermark;
  /** The mark counts with the bet of the moment. */
  readonly isEligible: boolean;
  /** The player has asked why it doesn't. */
  readonly raiseTooltipShown: boolean;
  readonly isTimeEnding: boolean;
}

/** A machine whose highest bet is lower than the mark asks for takes that one. */
export const neededBet = (offered: readonly number[], minBet: number): number => Math.min(minBet, Math.max(0, ...offered));
export const isBetEligible = (bet: number, offered: readonly number[], minBet: number): boolean => bet >= neededBet(offered, minBet);

/** The bar ends one step behind the last milestone, so that there is a way to go until the round is over. */
export function milestonesProgress({ milestones }: Pick<DashPointsState, 'milestones'>): number {
  const slots = milestones.length + 1;
  const reached = milestones.filter(({ isReached }) => isReached).length;
  return Math.round((Math.min(reached, slots) / slots) * 100) / 100;
}
