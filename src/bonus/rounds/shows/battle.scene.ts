import {
  button,
  container,
  forever,
  full,
  on,
  par,
  scene,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  visible,
  wait,
} from '../../../engine/scenes/source.ts';
import { coinShower } from '../../../framework/look/particles.ts';
import { halo } from '../../../framework/look/parts.ts';
import { cellsOf, counter, heading, nods, roundStage } from '../look.ts';
import { lanterns, lives } from './battle.ts';

const assets = 'RoundBattle';
type Fighter = 'panda' | 'tiger';

const blow = (who: Fighter, side: number) =>
  on(
    who,
    to({ x: side * -30, angle: side * -14 }, 160),
    to({ x: side * 96, angle: side * 26 }, 130, 'in'),
    to({ x: 0, angle: 0 }, 340, 'spring'),
  );
const hurt = (who: Fighter, side: number) => [
  wait(280),
  par(on('flash', to({ alpha: [1, 0] }, 420)), on(who, to({ x: side * 44, tint: '#ff8a8a' }, 110), to({ x: 0, tint: '#ffffff' }, 300))),
];
const falls = (who: Fighter, side: number) => [
  wait(280),
  par(on('flash', to({ alpha: [1, 0] }, 420)), on(who, to({ angle: side * 100, y: 70, alpha: 0.5 }, 560, 'in'))),
  wait(400),
];

const fighter = (who: Fighter, x: number, light: string): SourceNode =>
  container(
    { id: who, x, size: [210, 210], pivot: 'bottom' },
    halo(300, light, { alpha: 0.6 }),
    sprite(`${assets}/${who}`, { size: full }),
  );

const heart = (side: 'life' | 'rival', i: number): SourceNode =>
  sprite(`${assets}/heart`, {
    id: `${side}_${i}`,
    x: (side === 'life' ? -1 : 1) * (74 + i * 56),
    at: 'bottom',
    y: 8,
    size: [52, 52],
    states: {
      default: to({ alpha: 1, scale: 1, saturation: 1 }),
      disappear: [sound('error', 0.5), to({ scale: 1.5 }, 120), par(to({ alpha: 0.65, saturation: 0 }, 260), to({ scale: 0.8 }, 260))],
      appear: [sound('coins'), par(to({ alpha: 1, saturation: 1 }, 160), to({ scale: [0.2, 1] }, 460, 'spring'))],
      gone: to({ alpha: 0.65, scale: 0.8, saturation: 0 }),
    },
  });

const faces = ['fairy', 'panda', 'tiger'];
const tints = ['#e8b0ff', '#7aff9a', '#ff9a6a'];
const places = cellsOf({ count: lanterns, columns: 6, apart: [172, 146], upright: { columns: 4, apart: [142, 150] } });
const lantern = (item: number): SourceNode => {
  const open = (value: number) => [on('lantern', to({ alpha: 0.14 })), ...faces.map((_, i) => visible(`shows_${i}`, i === value))];
  return button(
    `item_${item}`,
    { size: [150, 140], touchable: false, ...places[item]!, states: { dimmed: to({ brightness: 0.55, scale: 0.88 }, 260) } },
    container(
      {
        id: 'win_item',
        states: Object.fromEntries(
          faces.flatMap((_, value) => [
            [`win_${value}`, [sound(`${assets}/light`), to({ scale: 0.7 }, 90), ...open(value), to({ scale: 1 }, 300, 'spring')]],
            [`win_${value}_static`, open(value)],
          ]),
        ),
      },
      container({ states: { sway: nods(item, 5) }, state: 'sway' }, sprite(`${assets}/lantern`, { id: 'lantern', size: [136, 136] })),
      faces.map((face, i) =>
        container(
          { id: `shows_${i}`, hidden: true },
          halo(150, tints[i]!, { alpha: 0.8 }),
          sprite(`${assets}/${face}`, { y: -12, size: [100, 100] }),
        ),
      ),
    ),
    text('', 'amount', { id: 'value', at: 'bottom', size: [150, 42], fontSize: 36 }),
  );
};

export default scene(
  `${assets}/scene@.object`,
  roundStage(
    { assets, opens: ['ring', 'scene_control'], hero: `${assets}/panda`, tint: '#a8ffb0', ribbon: 'red' },
    heading('round_battle', {
      y: 4,
      size: [620, 72],
      fontSize: 54,
      narrow: { y: 24, size: [640, 84] },
      upright: { y: 60, size: [680, 84] },
    }),
    container(
      { id: 'fireworks', hidden: true, acceptTouch: false, states: { win: [sound('big-win'), to({ visible: true })] } },
      coinShower(40),
    ),
    container(
      { id: 'ring', at: 'top', y: 52, size: [620, 300], scale: 0.94, narrow: { y: 100, scale: 1.22 }, upright: { y: 180, scale: 1.3 } },
      container(
        {
          id: 'battle',
          states: {
            cross: [sound(`${assets}/clash`), par(blow('panda', 1), blow('tiger', -1)), wait(80)],
            panda_swing: [sound(`${assets}/clash`), par(blow('panda', 1), hurt('tiger', 1))],
            hook_swing: [sound(`${assets}/clash`), par(blow('tiger', -1), hurt('panda', -1))],
            hook_fall: [sound('win-3'), par(blow('panda', 1), falls('tiger', 1))],
            panda_fall: [sound('error'), par(blow('tiger', -1), falls('panda', -1))],
          },
        },
        fighter('panda', -140, '#a8ffb0'),
        fighter('tiger', 140, '#ffb07a'),
        sprite('fx/halo', { id: 'flash', size: [360, 300], alpha: 0, blend: 'add' }),
      ),
      halo(380, '#ffb0d8', {
        id: 'life_appear',
        x: -140,
        y: 40,
        alpha: 0,
        blend: 'add',
        states: { appear: [to({ alpha: [0, 1], scale: [0.3, 1] }, 240), to({ alpha: 0 }, 300)] },
      }),
      (['life', 'rival'] as const).flatMap((side) => Array.from({ length: lives }, (_, i) => heart(side, i))),
    ),
    container(
      {
        id: 'scene_control',
        y: 180,
        narrow: { y: 206, scale: 1.16 },
        upright: { y: 210 },
        states: { hide: par(to({ alpha: 0 }, 340, 'in'), to({ y: 120 }, 340, 'in')) },
      },
      sprite(`${assets}/wall`, { size: [1080, 324], upright: { gone: true } }),
      sprite(`${assets}/wall-upright`, { size: [640, 496], gone: true, upright: { gone: false } }),
      Array.from({ length: lanterns }, (_, item) => lantern(item)),
      text('round_light_lantern', 'title', {
        id: 'intro_items',
        y: -188,
        upright: { y: -280 },
        size: [700, 56],
        fontSize: 40,
        alpha: 0,
        acceptTouch: false,
        states: { show: [to({ alpha: 1 }, 200), forever(to({ scale: 1.06 }, 500), to({ scale: 1 }, 500))], default: to({ alpha: 0 }, 160) },
      }),
    ),
    counter({
      id: 'txt_total',
      caption: 'round_total',
      icon: 'ui/coin',
      at: 'top right',
      x: -10,
      y: 16,
      width: 270,
      upright: { at: 'bottom', x: 0, y: -70 },
    }),
  ),
);
