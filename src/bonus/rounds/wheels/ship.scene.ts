/*
 * Lays out the ship round as one scene: twelve closed bottles and the wheel share the left of the
 * stage, four boxes with amounts stand at the right, and a closing page called voyage sums up the
 * win. Nothing here decides what happens; nodes carry ids and named states, and the round's logic
 * in ship.ts sets texts and plays states by those ids. The bottles show first, the wheel state of
 * stage_parts swaps them for the bridge, and voyage stays hidden until the wheel has stopped.
 * Renaming an id or a state therefore means changing both sides.
 */
import { container, forever, full, on, par, scene, sound, type SourceNode, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { cover, floating, halo } from '../../../framework/look/parts.ts';
import { spinButton } from '../../games/wheels/look.ts';
import { beams, moment } from '../../look/moment.ts';
import { covers, soundState } from '../../look/parts.ts';
import { cellsOf, closedThing, heading, nods, roundStage } from '../look.ts';
import { bottles, lookOf, sectors } from './ship.ts';
import { sectorWheel } from './wheel.look.ts';

/**
 * Prefix of the pictures and sounds, and of the scene's own path, which ship.ts repeats in its
 * scenes list as RoundShip/scene@.object.
 */
const assets = 'RoundShip';
/**
 * The order is the box number: kinds[2] is the picture of box_2 and also the face box2 of a
 * bottle. ship.ts lists its boxes in the same order, so reordering here alone would show the wrong
 * picture for an amount.
 */
const kinds = ['wild', 'field', 'spins', 'picks'];
/**
 * Twelve bottles make three rows of four, or four rows of three where the screen is upright or
 * narrow.
 */
const places = cellsOf({
  count: bottles,
  columns: 4,
  apart: [164, 160],
  upright: { columns: 3, apart: [150, 150] },
  narrow: { columns: 3, apart: [158, 148] },
  shifted: true,
});

/**
 * One win box. Lying, the four form a column centred on zero, at y -177, -59, 59 and 177; upright
 * they form two rows of two, so box 3 goes to x 135, y 59. The more state is played when the
 * amount in the box has just been rewritten.
 */
const box = (i: number): SourceNode =>
  container(
    {
      id: `box_${i}`,
      size: [260, 108],
      y: (i - 1.5) * 118,
      upright: { x: (i % 2 ? 1 : -1) * 135, y: i < 2 ? -59 : 59 },
      states: { more: [sound('coins'), to({ scale: 1.14, brightness: 1.3 }, 130), to({ scale: 1, brightness: 1 }, 300, 'spring')] },
    },
    sprite(`ui/panel-${['purple', 'teal', 'gold', 'pink'][i]}`, { size: full }),
    sprite(`${assets}/${kinds[i]}`, { at: 'left', x: 10, size: [88, 88] }),
    text(`round_box_${kinds[i]}`, 'caption', { at: 'top right', x: -22, y: 12, size: [132, 28], fontSize: 23 }),
    text('0', 'amount', { id: 'amount', at: 'right', x: -22, y: 14, size: [132, 56], fontSize: 50 }),
  );

/**
 * The bottles sink and fade before they are made invisible, and the bridge is made visible before
 * it springs in, since a hidden node would show no movement. The timer has no size and serves as a
 * clock: its play state waits 6 seconds, then repeats a gull's cry with 9 seconds between, until
 * ship.ts sets it back to default at a pick. Sector types come from lookOf, so the look wild finds
 * the picture sector-wild.
 */
export default scene(
  `${assets}/scene@.object`,
  roundStage(
    {
      assets,
      opens: ['boxes', 'stage_parts'],
      more: container(
        {
          id: 'voyage',
          hidden: true,
          states: covers('log'),
        },
        cover('#03142c'),
        beams('#7ad8ff'),
        container(
          { id: 'log', ...moment.page },
          container(moment.hero, sprite(`${assets}/ship`, { size: [250, 250], ...floating(10) })),
          text('round_ship_won', 'title', moment.subtitle),
          text('0', 'amount', { id: 'txt_free_spins', y: 64, size: [500, 110], fontSize: 110, upright: { y: 190, scale: 1.6 } }),
          [
            { id: 'txt_wild_reels', kind: 'wild', x: -150 },
            { id: 'txt_game_fields', kind: 'field', x: 150 },
          ].map(({ id, kind, x }) =>
            container(
              { x, y: 164, size: [250, 76], upright: { x: x * 1.16, y: 370, scale: 1.3 } },
              sprite(`${assets}/${kind}`, { at: 'left', size: [76, 76] }),
              text(`round_box_${kind}`, 'caption', { x: 36, y: -20, size: [160, 28], fontSize: 23 }),
              text('0', 'amount', { id, x: 36, y: 14, size: [160, 46], fontSize: 42 }),
            ),
          ),
          captionButton('btn_sail', 'bonus_continue', moment.button),
        ),
      ),
    },
    soundState('sound_item', `${assets}/cork`),
    heading('round_ship', {
      x: -176,
      y: 8,
      size: [760, 74],
      fontSize: 56,
      narrow: { x: -230, y: 8, size: [720, 74], scale: 1.34 },
      upright: { x: 0, y: 64, size: [680, 90] },
    }),
    container(
      {
        id: 'boxes',
        x: 372,
        y: 40,
        size: [260, 470],
        scale: 1.24,
        narrow: { x: 430, y: 60, scale: 1.5 },
        upright: { x: 0, y: 464, size: [530, 230] },
      },
      [0, 1, 2, 3].map(box),
    ),
    container(
      {
        id: 'stage_parts',
        x: -176,
        y: 40,
        narrow: { x: -230, y: 60, scale: 1.3 },
        upright: { x: 0, y: -110 },
        states: {
          wheel: [
            on('bottles', par(to({ alpha: 0, y: 120 }, 340, 'in')), to({ visible: false })),
            on('bridge', to({ visible: true }), to({ scale: [0.2, 1], angle: [-70, 0] }, 700, 'spring')),
          ],
        },
      },
      container(
        { id: 'bottles', scale: 1.08, narrow: { scale: 1.03 }, upright: { y: -16, scale: 1.36 } },
        places.map((place, i) =>
          closedThing({
            id: `item_${i}`,
            size: [130, 140],
            ...place,
            closed: sprite(`${assets}/bottle`, { size: full }),
            idle: nods(i, 8),
            faces: Object.fromEntries(kinds.map((kind, j) => [`box${j}`, { picture: `${assets}/${kind}`, sound: `${assets}/find` }])),
            fontSize: 44,
          }),
        ),
        container({
          id: 'timer',
          size: [0, 0],
          states: { default: to({ alpha: 1 }), play: [wait(6000), forever(sound(`${assets}/gull`), wait(9000))] },
        }),
      ),
      container(
        { id: 'bridge', y: 12, scale: 1.04, hidden: true, upright: { y: 10, scale: 1.24 } },
        sectorWheel(
          {
            id: 'helm',
            assets,
            sectors,
            scale: 0.9,
            types: Object.fromEntries(Object.values(lookOf).map((look) => [look, `sector-${look}`])),
            fontSize: 66,
            radius: 190,
          },
          sprite(`${assets}/hub`, { size: [180, 180] }),
          halo(90, '#ffffff', { alpha: 0.25 }),
        ),
        spinButton('btn_wheel', { y: 0, size: [190, 84], scale: 0.9 }),
      ),
    ),
  ),
);
