import { type Child, clip, container, full, holder, type Look, type SourceNode, sprite, text, tiles } from '../../engine/scenes/source.ts';
import { roundButton } from './buttons.ts';
import { timerChip } from './controls.ts';
import { floating, glint, halo, rays } from './parts.ts';
import { arriving } from './popups.ts';
import type { Theme } from './theme.ts';

/** Ground and gold frame of a large popup in a feature's colours. `behind` lies on the ground and is cut off at the frame. */
export const themedFrame = (theme: Theme, ...behind: Child[]): Child => [
  sprite('kit/ground', { id: 'frameGround', size: full, tint: theme.dark }),
  sprite('kit/ground-light', { id: 'frameLight', size: full, tint: theme.light }),
  clip({ margin: 7 }, tiles('kit/pattern', { size: full, alpha: 0.05 }), behind),
  sprite('kit/frame', { size: full }),
];

/** Code writes the title through `titleTxt`. */
export const themedRibbon = (theme: Theme, title: string, look: Look): SourceNode =>
  container(
    { id: 'ribbon', ...look },
    sprite('kit/ribbon', { id: 'ribbonGround', size: full, tint: theme.accent }),
    sprite('kit/ribbon-trim', { size: full }),
    text(title, 'title', { id: 'titleTxt', size: full, margin: [72, 8, 72, 10] }),
  );

export interface ArenaLook extends Omit<Look, 'size'> {
  readonly theme: Theme;
  /** A text, or its key. */
  readonly title: string;
  /** A picture, or nodes in a box of 340 × 340. It breaks through the frame. */
  readonly hero: string | SourceNode;
  /** Below the hero, or beside it when upright: the grand prize, a sentence, a button. About 290 × 210 on all screens. */
  readonly side?: Child;
  /** A picture that covers the ground, such as a landscape; or nodes, such as a `seasonGround`. */
  readonly backdrop?: string | SourceNode;
  /** False leaves out `timerTxt`, or `infoBtn`. */
  readonly timer?: boolean;
  readonly info?: boolean;
}

/**
 * The home screen of a feature, with `closeBtn`, `infoBtn` and `timerTxt`. Its children fill `content`, which is
 * 780 × 520 lying, 590 × 520 on a narrow screen and 624 × 750 upright, so give them shares of it and let lists scroll.
 *
 *   ┌ hero ─── title ──┐      ┌── title ──┐
 *   │ timer │ content  │      │ hero side │
 *   └ side ────────────┘      └─ content ─┘
 */
export function arena(
  { theme, title, hero, side, backdrop, timer = true, info = true, ...look }: ArenaLook,
  ...children: Child[]
): SourceNode {
  const heroPlace: Look = { at: 'top left', x: 4, y: -36, size: [340, 340], narrow: { x: -14 }, upright: { x: -14, y: 30 } };
  return container(
    {
      size: [1160, 606],
      y: 18,
      fit: 0.97,
      narrow: { size: [930, 606], fit: 0.95 },
      upright: { size: [672, 1150], fit: 0.94, y: 14 },
      states: arriving('ribbon', 'hero', 'content'),
      ...look,
    },
    themedFrame(
      theme,
      typeof backdrop === 'string' ? sprite(backdrop, { size: full, stretch: 'pan', alpha: 0.85 }) : backdrop,
      container(heroPlace, rays(900, theme.glow, { alpha: 0.4 }), halo(560, theme.glow, { alpha: 0.75 })),
    ),
    container(
      { id: 'content', margin: [352, 62, 28, 24], narrow: { margin: [314, 62, 26, 24] }, upright: { margin: [24, 376, 24, 24] } },
      children,
    ),
    holder(
      'side',
      {
        at: 'bottom left',
        x: 28,
        y: -24,
        size: [300, 216],
        narrow: { x: 24, size: [274, 216] },
        upright: { at: 'top right', x: -24, y: 144, size: [310, 216] },
      },
      side,
    ),
    container(
      { id: 'hero', ...heroPlace },
      container(floating(8), typeof hero === 'string' ? sprite(hero, { size: full, margin: 16, stretch: 'fit' }) : hero),
      glint(84, { x: 92, y: -84 }, 3600),
    ),
    timer && timerChip({ at: 'top left', x: 68, y: 306, narrow: { x: 51 }, upright: { at: 'top right', x: -69, y: 80 } }),
    themedRibbon(theme, title, {
      at: 'top',
      x: 150,
      y: -48,
      size: [620, 88],
      narrow: { x: 110, size: [500, 88] },
      upright: { x: 0, y: -42, size: [540, 88] },
    }),
    info && roundButton('infoBtn', 'info', { colour: 'blue', at: 'top left', x: -16, y: -16, size: 62 }),
    holder(
      'closeButtonHolder',
      { at: 'top right', x: 16, y: -16, size: [62, 62] },
      roundButton('closeBtn', 'close', { colour: 'red', size: 62 }),
    ),
  );
}
