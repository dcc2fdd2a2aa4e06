import type { Theme } from '../../../framework/look/theme.ts';

export const armoury: Theme = { light: '#b8762c', dark: '#3c1830', accent: '#2c8cc8', glow: '#ffe8a8' };
export const emblem = 'GlimHeroes/GlimVevu/FeatureWidget/emblem';

/** Whom the sets belong to, and what they wear. Where the operators have named nothing else, cards look like this. */
export const wardrobes = [
  { name: 'tide', hero: 'mermaid', colour: '#18a8c8', things: ['anchor', 'spiral-shell', 'compass', 'trident-emblem', 'crown'] },
  { name: 'grove', hero: 'elf', colour: '#4cac3c', things: ['herb', 'maple-leaf', 'fox', 'feather', 'bow-and-arrow'] },
  { name: 'shadow', hero: 'ninja', colour: '#6c4cc8', things: ['candle', 'scroll', 'black-cat', 'hook', 'dagger'] },
  { name: 'stars', hero: 'mage', colour: '#e0488c', things: ['hourglass', 'amphora', 'owl', 'crystal-ball', 'magic-wand'] },
] as const;
export const cardPicture = (set: number, card: number): string =>
  `GlimHeroes/GlimVevu/Cards/${wardrobes[set % wardrobes.length]!.name}-${card % 5}`;
export const heroPicture = (set: number): string => `GlimHeroes/GlimVevu/Cards/${wardrobes[set % wardrobes.length]!.name}`;
