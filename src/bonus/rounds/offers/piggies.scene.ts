import { container, full, looks, on, par, repeat, scene, sound, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { floating, halo } from '../../../framework/look/parts.ts';
import { cellsOf, heading, roundStage } from '../look.ts';
import { letters, multiplierTile, offerBoard, thing } from './deal.look.ts';
import { multipliers, things } from './deal.ts';

const assets = 'RoundPiggies';
const places = cellsOf({ count: things, columns: 4, apart: [150, 134], upright: { columns: 4, apart: [156, 166] }, shifted: true });

const comesAndGoes = { alpha: 0, acceptTouch: false, states: { show: to({ alpha: 1 }), hide: to({ alpha: 0 }, 160) } };

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    {
      assets,
      opens: ['pen', 'ladder', 'wolf'],
      hero: `${assets}/pig`,
      tint: '#ffb0d8',
      ribbon: 'red',
    },
    // Lying, the pigs leave it no room.
    heading('round_piggies', {
      gone: true,
      narrow: { gone: false, y: 0, size: [760, 90] },
      upright: { gone: false, y: 36, size: [680, 90] },
    }),
    container({
      id: 'sound_round',
      size: [0, 0],
      states: Object.fromEntries([0, 1, 2, 3].map((level) => [`play${level}`, sound(`${assets}/round-${level}`)])),
    }),
    container({
      id: 'sound_smashing',
      size: [0, 0],
      states: { default: to({ alpha: 1 }), ...Object.fromEntries([0, 1, 2, 3].map((i) => [`play${i}`, sound(`${assets}/howl-${i}`)])) },
    }),
    container({ id: 'sound_item_pick', size: [0, 0], states: { default: to({ alpha: 1 }), play: sound(`${assets}/oink`) } }),
    container(
      { id: 'pen', x: -60, y: 40, size: [660, 560], narrow: { x: -58, y: 70, scale: 1.08 }, upright: { x: 0, y: 66, size: [690, 640] } },
      places.map((place, i) =>
        thing(i, {
          size: [128, 118],
          ...place,
          whole: `${assets}/bank`,
          broken: `${assets}/shards`,
          smash: `${assets}/smash`,
          letterY: 12,
        }),
      ),
    ),
    container(
      {
        id: 'wolf',
        x: -510,
        y: -30,
        size: [230, 420],
        narrow: { x: -528, y: 0 },
        upright: { x: 0, at: 'bottom', y: -36, size: [690, 260] },
      },
      container(
        {
          id: 'hammer',
          size: [210, 210],
          upright: { x: -258, y: -20 },
          states: { idle: [to({ angle: -16 }, 120), to({ angle: 14 }, 110, 'in'), to({ angle: 0 }, 260, 'spring')] },
        },
        halo(320, '#b8c8ff', { alpha: 0.4 }),
        sprite(`${assets}/wolf`, { size: [176, 176], ...floating(5, 2100) }),
        sprite(`${assets}/hammer`, { x: 84, y: 52, size: [100, 100] }),
      ),
      container(
        {
          id: 'plank',
          y: 190,
          size: [200, 112],
          upright: { x: 238, y: 0 },
          states: { static: on('plank_board', to({ alpha: 1 }, 200)) },
        },
        container(
          { id: 'plank_board', alpha: 0 },
          sprite('ui/panel-pink', { size: full }),
          text('round_own_bank', 'caption', { at: 'top', y: 10, size: [170, 28], fontSize: 23 }),
        ),
        container({ id: 'plank_place', y: 14, size: [10, 10] }),
        letters('plank_letters', 58, { y: 14, ...comesAndGoes }),
      ),
      looks(
        {
          id: 'announcement',
          y: -170,
          size: [230, 84],
          upright: { y: -10, x: 0 },
        },
        {
          first: text('round_choose_bank', 'title', { size: [240, 100], fontSize: 34, wrap: true }),
          picks: container(
            {},
            sprite('ui/panel-blue', { size: full }),
            text('round_picks', 'caption', { at: 'top', y: 7, size: [190, 28], fontSize: 23 }),
            text('', 'amount', { id: 'txt_picks_left', y: 12, size: [120, 46], fontSize: 42 }),
          ),
        },
      ),
    ),
    letters('mascot_letters', 60, comesAndGoes),
    offerBoard('#200c2c', '#ffb0d8', `${assets}/wolf`, { margin: [0, 0, 290, 0], upright: { margin: [0, 400, 0, 0] } }),
    container(
      {
        id: 'ladder',
        x: 500,
        y: 30,
        size: [280, 620],
        narrow: { x: 480, y: 66, scale: 1.16 },
        upright: { x: 0, y: -500, size: [690, 260] },
      },
      multipliers.map((_, i) =>
        multiplierTile(i, [132, 68], {
          x: (i < 8 ? -1 : 1) * 70,
          y: (i % 8) * -74 + 259,
          upright: { x: ((i % 4) - 1.5) * 164, y: (1.5 - Math.floor(i / 4)) * 62, scale: 0.86 },
        }),
      ),
    ),
    container(
      {
        id: 'round_info',
        alpha: 0,
        acceptTouch: false,
        size: [660, 170],
        states: {
          default: to({ alpha: 0 }, 200),
          show: [par(to({ alpha: [0, 1] }, 140), to({ x: [-500, 0] }, 420, 'spring')), repeat(1, wait(900))],
        },
      },
      sprite('ui/ribbon-red', { size: full }),
      text('round_round', 'title', { x: -90, y: -24, size: [240, 60], fontSize: 50 }),
      text('', 'title', { id: 'txt_round', x: 90, y: -24, size: [90, 60], fontSize: 54 }),
      text('round_picks', 'caption', { x: -60, y: 34, size: [220, 30], fontSize: 24 }),
      text('', 'label', { id: 'txt_round_picks', x: 90, y: 34, size: [80, 40], fontSize: 34 }),
    ),
  ),
);
