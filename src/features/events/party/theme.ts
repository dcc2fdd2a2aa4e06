import type { Theme } from '../../../framework/look/theme.ts';

/** A dance floor at night. */
export const disco: Theme = { light: '#d034c8', dark: '#220a5c', accent: '#10a4e4', glow: '#ffe9a0', arena: 'page' };
/** What the pass adds. */
export const velvet: Theme = { light: '#ffb020', dark: '#a02c0c', accent: '#d034c8', glow: '#fff0b0' };
export const neon: Theme = { light: '#1cb4e8', dark: '#143a9c', accent: '#ff4a9c', glow: '#c8fff8' };

/** Pods come in these colours. What the server calls otherwise looks like the first. */
export const podTypes = ['BLUE', 'PINK', 'GOLD', 'ULTRA'] as const;
export type PodType = (typeof podTypes)[number];
export const podTypeOf = (type: string): PodType => podTypes.find((one) => one === type.toUpperCase()) ?? 'BLUE';

export const ball = 'VuzuRorOvaze/InMachineIndication/ball';
