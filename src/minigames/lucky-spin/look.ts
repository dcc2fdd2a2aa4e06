import type { Theme } from '../../framework/look/theme.ts';
import type { SceneTag } from './model.ts';

/** One present in three wrappings, and what turns in each. */
export const wrappings: Readonly<Record<SceneTag, { readonly theme: Theme; readonly icons: readonly string[]; readonly coin: string }>> = {
  LuckySpin: {
    theme: { light: '#ff6ab8', dark: '#6c1488', accent: '#ffb81c', glow: '#fff0a8' },
    icons: ['gem-stone', 'bell', 'cherries', 'four-leaf-clover', 'crown', 'glowing-star', 'rainbow'],
    coin: 'ui/coin',
  },
  LuckySpinFire: {
    theme: { light: '#ff8a2c', dark: '#8c1018', accent: '#ffd84a', glow: '#fff0a0' },
    icons: ['volcano', 'hot-pepper', 'firecracker', 'comet', 'dragon', 'fire', 'sun'],
    coin: 'ui/coin',
  },
  LuckySpinGems: {
    theme: { light: '#3cc8f0', dark: '#14287c', accent: '#c45cf0', glow: '#d8fbff' },
    icons: ['ring', 'crystal-ball', 'snowflake', 'spiral-shell', 'gem-stone', 'large-blue-diamond', 'sparkles'],
    coin: 'ui/gem',
  },
};

/** Units of an icon on its reel. */
export const cell = 132;
