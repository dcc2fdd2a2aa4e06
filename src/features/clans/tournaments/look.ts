import type { Theme } from '../../../framework/look/theme.ts';

/** A regatta: red sails for the usual tournaments, and the colours of a quiz show for the other ones. */
export const skins = {
  Arena: { light: '#d8324c', dark: '#4c0a34', accent: '#2a7cf0', glow: '#ffe0a0', arena: 'window' },
  ArenaQuizburst: { light: '#8a3cf0', dark: '#200c60', accent: '#18b878', glow: '#a8f4ff', arena: 'window' },
} as const satisfies Record<string, Theme>;
export type Skin = keyof typeof skins;
