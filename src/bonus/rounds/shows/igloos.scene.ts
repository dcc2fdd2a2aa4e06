import { apart, container, fill, full, on, par, scene, sound, sprite, text, to, wait } from '../../../engine/scenes/source.ts';
import { captionButton } from '../../../framework/look/buttons.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { floating, halo, rays } from '../../../framework/look/parts.ts';
import { closedThing, heading, nods, roundStage } from '../look.ts';
import { igloos } from './igloos.ts';

const assets = 'RoundIgloos';
/** The nearer, the lower and the larger. */
const places = [[-470, 130, 1], [-236, 30, 0.86], [0, 170, 1.1], [236, 30, 0.86], [470, 130, 1]] as const; // prettier-ignore
const tall = [[-170, -60, 0.9], [170, -60, 0.9], [0, 140, 1], [-190, 340, 1.06], [190, 340, 1.06]] as const; // prettier-ignore
const penguins = [0, 1, 2, 3, 4];

export default [
  scene(
    `${assets}/scene@.object`,
    roundStage(
      { assets },
      heading('round_igloos', { size: [860, 84], upright: { y: 70, size: [680, 110] } }),
      Array.from({ length: igloos }, (_, i) =>
        closedThing({
          id: `item_${i}`,
          size: [240, 190],
          x: places[i]![0],
          y: places[i]![1],
          scale: places[i]![2],
          upright: { x: tall[i]![0], y: tall[i]![1], scale: tall[i]![2] },
          closed: sprite(`${assets}/igloo`, { size: full }),
          idle: nods(i, 1.2),
          opens: [to({ scaleY: 0.84, scaleX: 1.06 }, 130), to({ scaleY: 1, scaleX: 1 }, 320, 'spring')],
          faces: { penguin: { picture: `${assets}/igloo-open`, sound: `${assets}/squeak`, tint: '#8ae8ff' } },
          fontSize: 76,
          valueY: -34,
        }),
      ),
      container(
        { at: 'top', y: 106, size: [420, 104], upright: { y: 200 } },
        sprite('ui/panel-blue', { size: full }),
        text('round_pool', 'caption', { at: 'top', y: 12, size: [360, 26], fontSize: 21 }),
        text('0', 'amount', { id: 'txt_pool', y: 14, size: [370, 56], fontSize: 50 }),
      ),
    ),
  ),
  scene(
    `${assets}/bonus/intro/scene.object`,
    container(
      {
        id: 'intro',
        alpha: 0,
        states: {
          show: [
            to({ alpha: [0, 1] }, 160),
            sound(`${assets}/slide`),
            apart(170, ...penguins.map((i) => on(`slider_${i}`, to({ x: [-1100, 900], y: [-90, 60] }, 1300, 'linear')))),
          ],
          default: to({ alpha: 0 }, 260),
        },
      },
      fill('#0c2c5c', { alpha: 0.72 }),
      text('round_igloos_intro', 'shout', { y: -150, size: [1000, 130], fontSize: 92, upright: { size: [680, 150] } }),
      penguins.map((i) => sprite(`${assets}/penguin`, { id: `slider_${i}`, x: -1100, y: 60 + i * 16, size: [150, 150], angle: 78 })),
    ),
  ),
  scene(
    `${assets}/bonus/win/scene.object`,
    container(
      {
        id: 'win',
        alpha: 0,
        states: {
          show: [sound('big-win'), par(to({ alpha: [0, 1] }, 200), on('floe', to({ scale: [0.5, 1] }, 460, 'spring'))), wait(200)],
          hide: to({ alpha: 0 }, 200),
        },
      },
      fill('#06204c', { alpha: 0.88 }),
      rays(1700, '#8ae8ff', { alpha: 0.5 }),
      coinShower(9),
      container(
        { id: 'floe', size: [720, 640], fit: 0.95 },
        halo(620, '#8ae8ff', { at: 'top', y: -120 }),
        sprite(`${assets}/penguin`, { at: 'top', size: [260, 260], ...floating(10) }),
        container(
          { y: 4, size: [620, 84] },
          sprite('ui/panel-blue', { size: full }),
          text('round_pool', 'caption', { at: 'left', x: 26, size: [150, 30], fontSize: 22 }),
          text('0', 'label', { id: 'progressive_text', x: 20, size: [250, 54], fontSize: 44 }),
          text('', 'amount', { id: 'mult_text', at: 'right', x: -26, size: [110, 62], fontSize: 56 }),
        ),
        text('0', 'amount', { id: 'total_win_text', y: 116, size: [700, 110], fontSize: 104 }),
        captionButton('back_to_game', 'bonus_continue', { at: 'bottom', size: [320, 96], touchable: false }),
      ),
    ),
  ),
];
