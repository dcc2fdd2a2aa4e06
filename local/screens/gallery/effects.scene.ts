/*
 * Describes the gallery page on effects: clipping, blending, colours, masks, fading as a group,
 * and pictures that are drawn once and shown again. Most cards put the same chest side by side
 * with one thing changed, so that a difference can only come from that. Movement comes from the
 * shared steps, or from endless changes written here.
 */
import {
  clip,
  column,
  container,
  copy,
  fill,
  forever,
  full,
  type Look,
  row,
  sprite,
  target,
  text,
  tiles,
  to,
} from '../../../src/engine/scenes/source.ts';
import { card, page } from './card.ts';
import { playing, slide, turn } from './steps.ts';

/**
 * The look is spread last, so a caller may replace even the size.
 */
const chest = (look: Look = {}) => sprite('ui/chest', { size: [84, 76], ...look });
/**
 * They overlap on purpose: only where one covers the other can fading one by one be told from
 * fading as one.
 */
const twoChests = [chest({ x: -20, y: -10 }), chest({ x: 20, y: 10 })];
/**
 * Each name serves as the blend of a card's fill and as the caption below it.
 */
const blends = ['add', 'screen', 'multiply'] as const;

/**
 * Faded one by one at 0.6, two chests cover 1 - 0.4 * 0.4 = 0.84 where they overlap, and the lower
 * one shines through; in a target they are first drawn as one picture and then faded. The target
 * 'word' has an alpha of 0, so the text itself is not seen and serves only as a mask. The coins in
 * it move 6000 units in 120 seconds, 50 a second. Copies name the target 'badge' by its id and
 * turn along with it. 'trail' keeps what was drawn before, so the circling coin leaves a track.
 */
export default page(
  'Effects',
  card(
    'CUT OFF',
    clip(
      { size: ['90%', '80%'] },
      sprite('ui/panel-teal', { size: full }),
      clip({ size: ['60%', '60%'] }, sprite('ui/panel-pink', { size: full }), chest(slide(140))),
      chest({ at: 'bottom', y: 30, ...slide(200) }),
    ),
  ),
  card(
    'LIGHT AND SHADOW',
    clip({ size: full }, sprite('fx/rays', { blend: 'add', alpha: 0.2, ...turn(30_000) })),
    row(
      { gap: 8, fit: 1 },
      blends.map((blend) =>
        column(
          { gap: 6 },
          container({ size: [100, 92] }, chest(), fill('#4080ff', { size: ['100%', 40], y: 16, blend })),
          text(blend, 'caption'),
        ),
      ),
    ),
  ),
  card(
    'COLOURS',
    column(
      { gap: 16, fit: 1 },
      row({ gap: 16 }, chest({ tint: '#ff6040' }), chest({ alpha: 0.4 }), chest({ skewX: 20 }), chest({ contrast: 0.4 })),
      row(
        { gap: 16 },
        chest({ saturation: 0 }),
        chest({ brightness: 1.6 }),
        chest({ hue: 120 }),
        chest(playing(forever(to({ hue: [0, 360] }, 3000, 'linear')))),
      ),
    ),
  ),
  card(
    'MASKED BY A PICTURE, BY A TEXT',
    column(
      { fit: 1 },
      container(
        { size: [280, 130] },
        sprite('ui/star', { id: 'star', size: [130, 124] }),
        sprite('fx/halo', { size: [90, 260], blend: 'add', mask: 'star', ...slide(80) }),
      ),
      container(
        { size: [280, 100] },
        target('word', { alpha: 0 }, text('RICH', 'body', { fontSize: 104, shrink: false })),
        container({ mask: 'word' }, fill('#ff5090'), tiles('ui/coin', playing(forever(to({ offsetX: [0, 6000] }, 120_000, 'linear'))))),
      ),
    ),
  ),
  card(
    'FADED ONE BY ONE, AND AS ONE',
    row(
      { gap: 8, fit: 1 },
      container({ size: [140, 120], alpha: 0.6 }, twoChests),
      target('both', { size: [140, 120], alpha: 0.6 }, twoChests),
    ),
  ),
  card(
    'DRAWN ONCE, SHOWN AGAIN',
    row(
      { gap: 10, fit: 1 },
      target('badge', { size: [130, 130] }, sprite('ui/star', { size: [110, 105], ...turn(6000) }), text('7', 'number', { fontSize: 48 })),
      column({ gap: 6 }, copy('badge', { size: [64, 64] }), copy('badge', { size: [64, 64], hue: 200 })),
      target(
        'trail',
        { size: [110, 110], keeps: true },
        container({ size: full, ...turn(4000) }, sprite('ui/coin', { at: 'top', size: [32, 32] })),
      ),
    ),
  ),
);
