import type { OwlPose } from '../../../framework/look/owl-poses.ts';
import { hours, minutes } from '../../../runtime/durations.ts';

/** How its scene may look; a skin that we don't have looks like the first. */
const skins = [0, 1] as const;
export const skinOf = (index: number): (typeof skins)[number] => skins.find((one) => one === index) ?? 0;

const BATTERY_CHARGE_STEPS = [0, 25, 50, 75, 100] as const;
/** What the professor does the more, the fuller the battery is, and how many ms lie between. */
const PROFESSOR_SETS_ANIMATION_BY_CHARGE: readonly (readonly [OwlPose, ...OwlPose[]])[] = [
  ['rests', 'listens'],
  ['listens', 'nods'],
  ['nods', 'points'],
  ['points', 'waves'],
  ['cheers', 'waves', 'points'],
];
const INTERVAL_OF_ANIMATION_BY_CHARGE = [9000, 7000, 5500, 4500, 3600] as const;

/** The first step that holds the charge; what is above all of them belongs to the last. */
export function getBatteryStepByCharge(charge: number): number {
  const step = BATTERY_CHARGE_STEPS.findIndex((one) => one >= charge);
  return step < 0 ? BATTERY_CHARGE_STEPS.length - 1 : step;
}
export const getProfessorAnimSetsByCharge = (charge: number) => PROFESSOR_SETS_ANIMATION_BY_CHARGE[getBatteryStepByCharge(charge)]!;
export const getAnimationIntervalByCharge = (charge: number): number => INTERVAL_OF_ANIMATION_BY_CHARGE[getBatteryStepByCharge(charge)]!;

/** Hours, minutes and seconds, each with both digits. Whole days are not shown. */
export const digitsOf = (ms: number): string =>
  [Math.floor(ms / hours(1)) % 24, Math.floor(ms / minutes(1)) % 60, Math.floor(ms / 1000) % 60]
    .map((part) => String(part).padStart(2, '0'))
    .join('');
