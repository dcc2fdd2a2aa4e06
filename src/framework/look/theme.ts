/** A feature's own colours, and the surfaces that take them. */

import { type Child, container, full, holder, type Look, looks, type SourceNode, sprite } from '../../engine/scenes/source.ts';

/** How a feature's home screen is composed: see `arena.ts`. */
export type ArenaKind = 'window' | 'pennant' | 'marquee' | 'page';

export interface Theme {
  /** A ground runs from `light` above to `dark` below. White text must be readable on both. */
  readonly light: string;
  readonly dark: string;
  /** Of the ribbon and of what should stand out; best the opposite hue. */
  readonly accent: string;
  /** Of the light behind the hero. */
  readonly glow: string;
  /** Chosen by the colour, unless said. */
  readonly arena?: ArenaKind;
}

/** To begin with; a feature changes what it likes: `{ ...themes.ocean, accent: '#ff8a1c' }`. */
export const themes = {
  house: { light: '#8a44e8', dark: '#2a1068', accent: '#ff3a58', glow: '#ffc8ff', arena: 'window' },
  ocean: { light: '#16b4d8', dark: '#0a2c7a', accent: '#ff5a48', glow: '#c8fff4', arena: 'page' },
  jungle: { light: '#3cb43c', dark: '#06484a', accent: '#ff8a1c', glow: '#f4ffa8', arena: 'pennant' },
  lava: { light: '#f85a14', dark: '#780838', accent: '#8a34e0', glow: '#ffe070', arena: 'marquee' },
  candy: { light: '#f45aa8', dark: '#5c1078', accent: '#1cb4f0', glow: '#fff0f8', arena: 'marquee' },
  royal: { light: '#3a64f0', dark: '#141460', accent: '#e8284c', glow: '#ffe9a0', arena: 'pennant' },
  ruby: { light: '#e42850', dark: '#480630', accent: '#18a858', glow: '#ffd8a0', arena: 'window' },
  night: { light: '#46409c', dark: '#0e0a30', accent: '#f048b8', glow: '#90e8ff', arena: 'page' },
} as const satisfies Record<string, Theme>;

/** For what is chosen, ready, or the player's own. */
export const golden: Theme = { light: '#ffe45c', dark: '#ec7c08', accent: '#ff3a58', glow: '#ffffff' };
/** The player's own row in a list: dark enough for golden numbers. */
export const ownGolden: Theme = { ...golden, light: '#e0900c', dark: '#7c3804' };

/** A small surface. `gold` gives it the metal edge of what matters. */
export const card = (theme: Theme, { edge, ...look }: Look & { readonly edge?: 'gold' } = {}, ...children: Child[]): SourceNode =>
  container(
    look,
    sprite('kit/card', { id: 'cardGround', size: full, tint: theme.dark }),
    sprite('kit/card-light', { id: 'cardLight', size: full, tint: theme.light }),
    sprite(edge ? 'kit/card-edge' : 'kit/card-line', { size: full }),
    children,
  );

/** A darker hollow in a ground of any colour, for a list or a group. */
export const well = (look: Look, ...children: Child[]): SourceNode => container(look, sprite('kit/well', { size: full }), children);

/** A ground that a season's picture may replace; `showSeasonGround` fills it. */
export const seasonGround = (holderId: string, look: Look, ...usual: Child[]): SourceNode =>
  looks(
    { id: `${holderId}States`, ...look },
    { withDefaultBg: container({}, usual), withDynamicBg: holder(holderId), withoutBg: container({}) },
  );
