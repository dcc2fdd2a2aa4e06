import { container, full, on, par, scene, sound, sprite, to, wait } from '../../../engine/scenes/source.ts';
import { halo } from '../../../framework/look/parts.ts';
import { range } from '../../../runtime/numbers.ts';
import { soundState } from '../../look/parts.ts';
import { closedThing, counter, heading, nods, roundStage } from '../look.ts';

const assets = 'RoundHaunted';
/** In rows of six, upright of four. The last row leaves room for the door. */
const places = range(15).map((i) => {
  const column = i === 14 ? 5 : i % 6;
  const uprightColumn = i === 14 ? 3 : i % 4;
  return {
    x: (column - 2.5) * 133,
    y: Math.floor(i / 6) * 172 - 121,
    upright: { x: (uprightColumn - 1.5) * 155, y: Math.floor(i / 4) * 190 - 205, scale: 1.1 },
  };
});

const burnsOut = (i: number) =>
  on(`candle_${i}`, to({ scale: 1.5, brightness: 1.6 }, 140), to({ scale: 1, saturation: 0, brightness: 0.45 }, 260));
const out = (i: number) => on(`candle_${i}`, to({ saturation: 0, brightness: 0.45 }));

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['house', 'fails', 'txt_total_box'], hero: `${assets}/ghost`, tint: '#b48aff', ribbon: 'purple' },
    soundState('sound_start', `${assets}/owl`),
    soundState('sound_close', `${assets}/close`),
    ['win', 'lose'].map((kind) =>
      container({ id: `sound_${kind}`, size: [0, 0], states: { default: to({ alpha: 1 }), play: sound(`${assets}/${kind}`) } }),
    ),
    container({
      id: 'sound_ghost',
      size: [0, 0],
      states: {
        default: to({ alpha: 1 }),
        ...Object.fromEntries([1, 2, 3, 4, 5].map((i) => [`play${i}`, sound(`${assets}/boo-${i}`)])),
      },
    }),
    container(
      {
        id: 'house',
        size: [860, 690],
        y: 42,
        scale: 0.9,
        narrow: { x: 20, y: 80, scale: 1.04 },
        upright: { size: [680, 1010], y: 42, scale: 0.98 },
        fit: 1,
      },
      sprite(`${assets}/house`, { size: full, upright: { gone: true } }),
      sprite(`${assets}/house-upright`, { size: full, gone: true, upright: { gone: false } }),
      container(
        {},
        places.map((place, i) =>
          closedThing({
            id: `item_${i}`,
            size: [108, 114],
            ...place,
            closed: sprite(`${assets}/window`, { size: full }),
            idle: nods(i, 2),
            faces: {
              win: { picture: `${assets}/window-win`, sound: `${assets}/win`, tint: '#ffd84a' },
              lose: { picture: `${assets}/window-lose`, sound: `${assets}/lose`, tint: '#7affb0' },
            },
            fontSize: 33,
            valueY: 36, // on the wall below
          }),
        ),
      ),
    ),
    (['win', 'lose'] as const).map((kind) =>
      container(
        {
          id: `effect_${kind}`,
          alpha: 0,
          acceptTouch: false,
          states: {
            default: to({ alpha: 0 }, 240),
            prepare: to({ alpha: 0, scale: 0.6 }),
            show: [to({ alpha: 0.6, scale: 1 }, 160), to({ alpha: 0 }, 520)],
          },
        },
        halo(1200, kind === 'win' ? '#ffd84a' : '#5aff9a'),
      ),
    ),
    heading('round_haunted', {
      y: 2,
      size: [620, 74],
      narrow: { y: 40, scale: 1.6, size: [620, 70] },
      upright: { y: 96, size: [620, 80], scale: 1.15 },
    }),
    container(
      {
        id: 'fails',
        at: 'right',
        x: -46,
        y: -50,
        size: [120, 360],
        narrow: { x: -30 },
        upright: { at: 'bottom', x: -170, y: -70, size: [330, 110] },
        states: {
          fail_1: burnsOut(0),
          fail_2: burnsOut(1),
          fail_3: [burnsOut(2), wait(200)],
          fail_2_restored: par(out(0), out(1)),
        },
      },
      [-1, 1].map((side) =>
        sprite(`${assets}/shelf`, {
          x: side * 44,
          y: 146,
          size: [420, 24],
          angle: 90,
          narrow: { y: 200, size: [528, 24] },
          upright: { gone: true },
        }),
      ),
      [0, 1, 2].map((i) => sprite(`${assets}/shelf`, { size: [130, 26], y: (i - 1) * 118 + 62, upright: { gone: true } })),
      [0, 1, 2].map((i) =>
        sprite(`${assets}/candle`, { id: `candle_${i}`, size: [112, 112], y: (i - 1) * 118, upright: { x: (i - 1) * 108, y: 0 } }),
      ),
    ),
    counter({
      id: 'txt_total',
      caption: 'round_total',
      icon: 'ui/coin',
      at: 'bottom left',
      x: 14,
      y: -24,
      width: 206,
      upright: { at: 'bottom', x: 180, y: -82, scale: 1.2 },
    }),
  ),
);
