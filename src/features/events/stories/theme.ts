import type { Theme } from '../../../framework/look/theme.ts';

/** Of an old book by lamplight. */
export const parchment: Theme = { light: '#a8642c', dark: '#3c1a2c', accent: '#1c7c94', glow: '#ffe4a0', arena: 'window' };
export const ink: Theme = { light: '#2c7c9c', dark: '#142c54', accent: '#e8843c', glow: '#c8f4ff' };

/** How the scenes of a story may look. */
const skins = [0, 1] as const;
export type StorySkin = (typeof skins)[number];
export const skinOf = (skin: number): StorySkin => skins.find((one) => one === skin) ?? 0;

/** How a character may speak. */
export const moods = ['default', 'talks', 'laughs', 'frowns', 'startles'] as const;
export type Mood = (typeof moods)[number];
