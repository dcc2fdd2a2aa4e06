import type { Theme } from '../../../framework/look/theme.ts';
import { clamp } from '../../../runtime/numbers.ts';
import type { BenefitType } from './server.ts';

export const harbourClub: Theme = { light: '#12a284', dark: '#06304a', accent: '#e2542c', glow: '#ffeaa0' };

/** A package of its own, so that lobby and machines don't load the arena for it. */
export const logo = 'ClubV2/BadgeAnimations/crest-2';

/** States of the class's emblem and name, by level. */
export const classes = ['OutOfClub', 'Standard', 'Deluxe', 'Supreme'] as const;
export type ClubClass = (typeof classes)[number];
export const classAt = (level: number): ClubClass => classes[clamp(level, 0, 3)]!;

/** Where on the bar the class is safe for another month. */
export const safePointShare = 0.4;

export const benefitIcon = (type: BenefitType): string => `ClubV2/BadgeAnimations/${type}`;
