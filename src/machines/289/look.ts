import {
  button,
  container,
  full,
  looks,
  on,
  par,
  repeat,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { roundButton } from '../../framework/look/buttons.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { halo, progressBar, rays } from '../../framework/look/parts.ts';
import { left, lightBehind, pickScene, placeOf, standsOut } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, line, mainButton, present } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { walkMs } from './emerald-road.ts';
import { trails } from './machine.ts';

const hop = (high: number, ms: number) => [to({ y: -high }, ms), to({ y: 0 }, ms, 'in')];

const girl = container(
  {
    id: 'girl',
    at: 'top',
    y: -34,
    size: [120, 120],
    narrow: { scale: 0.8, y: -40 },
    upright: { at: 'left', x: -4, y: -12 },
    states: {
      happy: [
        sound('win-3'),
        on('figure', repeat(3, par(hop(26, 170), to({ angle: 10 }, 170)), to({ angle: -8 }, 120)), to({ angle: 0 }, 90)),
      ],
      catch: [
        sound('coin'),
        on('figure', to({ scaleY: 0.84 }, 110), to({ scaleY: 1 }, 110)),
        on('figure', hop(34, 180)),
        on('shine', to({ alpha: [0.9, 0] }, 260)),
      ],
      anim: on('figure', repeat(5, par(hop(10, walkMs / 10), to({ angle: 5 }, walkMs / 10)))),
    },
  },
  halo(150, '#8affb0', { id: 'shine', alpha: 0, blend: 'add' }),
  container(
    { id: 'figure', pivot: 'bottom' },
    sprite('289/girl', { size: full }),
    sprite('289/basket', { at: 'bottom', x: 32, y: 2, size: [58, 58] }),
  ),
);

/** The road from the basket to the treasure. */
const panel = container(
  { size: [172, 268], narrow: { size: [108, 250] }, upright: { size: [330, 118] } },
  sprite('289/panel', { size: full }),
  girl,
  container(
    { at: 'bottom', y: -14, size: [152, 156], narrow: { size: [96, 156] }, upright: { at: 'right', x: -12, y: 0, size: [210, 100] } },
    container(
      { at: 'top', y: 2, size: ['100%', 44], upright: { size: ['100%', 36] } },
      sprite('symbols/emerald', { at: 'left', x: 18, size: [42, 42], narrow: { x: 2 } }),
      text('', 'amount', { id: 'emeralds_txt', x: 22, size: [70, 42], fontSize: 38 }),
    ),
    progressBar('progress', { y: -8, size: ['100%', 24], upright: { y: -2 } }),
    container(
      { at: 'bottom', y: 0, size: ['100%', 54], upright: { size: ['100%', 34] } },
      sprite('ui/meter-purple', { size: full }),
      text('', 'amount', { id: 'sototalwin_txt', size: full, margin: [8, 4, 8, 6], fontSize: 28 }),
    ),
  ),
  roundButton('emerald_btn', 'help', {
    colour: 'green',
    size: 44,
    at: 'top right',
    x: 4,
    y: -8,
    states: { enabled: to({ alpha: 1 }, 160), disabled: to({ alpha: 0.5 }, 160) },
  }),
);

const popup = container(
  {
    id: 'emerald_popup',
    at: 'left',
    x: 10,
    size: [440, 190],
    hidden: true,
    states: {
      in: [sound('popup-open'), to({ visible: true }), par(to({ alpha: [0, 1] }, 140), to({ scale: [0.6, 1] }, 300, 'spring'))],
      off: [to({ alpha: 0 }, 140), to({ visible: false })],
    },
  },
  sprite('289/panel', { size: full }),
  sprite('289/chest', { at: 'left', x: 12, size: [120, 120] }),
  text('machine_emerald_road', 'title', { at: 'top right', x: -18, y: 14, size: [280, 40], fontSize: 30 }),
  text('machine_rule_emeraldRoad', 'body', { at: 'bottom right', x: -18, y: -14, size: [280, 118], wrap: true, fontSize: 20 }),
);

/** The chest at the end of the road opens above the reels. */
const treasure = container(
  {
    id: 'pre_bonus_popup',
    size: [640, 400],
    hidden: true,
    states: {
      start: [
        sound('big-win'),
        to({ visible: true, alpha: 1 }),
        on('chest', to({ scale: [0, 1] }, 420, 'spring')),
        wait(1700),
        to({ alpha: 0 }, 240),
        to({ visible: false }),
      ],
    },
  },
  rays(760, '#8affb0', { alpha: 0.8 }),
  halo(620, '#fff6b8'),
  container(
    { id: 'chest' },
    sprite('289/chest', { size: [260, 260], y: -10 }),
    [-1, 1].map((side) => sprite('symbols/emerald', { x: side * 190, y: 40, scale: 0.9, angle: side * 14 })),
  ),
  coinShower(30),
);

const sign = (trail: number): SourceNode => sprite(`289/trail-${trail}`, { size: [250, 250] });

const card = (trail: number): SourceNode => {
  return button(
    `item_${trail}`,
    {
      size: [290, 430],
      ...placeOf(trail, trails.length, 320),
      upright: { x: [-135, 135, 0][trail]!, y: trail < 2 ? -75 : 295, scale: 0.82 }, // two above one
      states: { left, open: [sound('win-3'), standsOut, wait(900)] },
    },
    lightBehind(800, '#c8ffa0'),
    sprite('289/sign', { size: full }),
    container({ y: -90, scale: 0.88 }, sign(trail)),
    text('', 'shout', { id: 'value', y: 66, size: [240, 90], fontSize: 80 }),
    text('machine_free_spins', 'title', { y: 120, size: [250, 40], fontSize: 34 }),
    text('', 'amount', { id: 'multiplier', at: 'bottom', y: -24, size: [200, 52], fontSize: 48 }),
  );
};

export const look: Look = (theme) => ({
  around: { left: panel, reels: [popup, treasure] },
  scenes: {
    'slot/bonus/trail.object': pickScene('machine_choose_trail', worldStage(theme, '#8ac890', '#e8ffb0'), [...trails.keys()].map(card)),
    'slot/popups/freespins/win@.object': present(
      theme,
      'machine_well_done',
      mainButton('btn_backToGame'),
      looks(
        { id: 'minigame', x: -180, y: -70, scale: 0.82 },
        Object.fromEntries([...trails.keys()].map((trail) => [`trail_${trail}`, sign(trail)])),
      ),
      text('', 'shout', { id: 'txt_freeSpins', x: 110, y: -122, size: [240, 96], fontSize: 90 }),
      text('machine_free_spins', 'title', { x: 110, y: -62, size: [280, 38], fontSize: 32 }),
      line('', { id: 'txt_formula', at: 'middle', x: 110, y: -18, size: [330, 42], fontSize: 32 }),
      amount({ y: 66, size: [540, 104] }, 74),
    ),
  },
});
