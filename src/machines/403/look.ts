import {
  button,
  column,
  container,
  forever,
  full,
  looks,
  on,
  par,
  repeat,
  row,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { lightBehind, pickScene, placeOfFour, standsOut } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, onlyWithRoom } from '../../machine/look/parts.ts';
import { worldStage } from '../../machine/look/world.ts';
import { range } from '../../runtime/numbers.ts';
import { dishes, scene, surprise } from './feast.ts';
import { flyScene, ingredients } from './merits.ts';

const shown = to({ visible: true, alpha: 1 });
const gone = to({ visible: false });

/** Its number stands beside the ingredient. */
const merit = (picture: string, i: number): SourceNode =>
  container(
    {
      id: `merit_${i}`,
      size: [i ? 74 : 152, i ? 50 : 62],
      states: i
        ? { grow: [sound('coin'), to({ scale: 1.25 }, 100), to({ scale: 1 }, 240, 'spring')] }
        : {
            complete: [sound('win-2'), par(flare(700), burst(110), [to({ scale: 1.2 }, 240), to({ scale: 1 }, 360, 'spring')]), wait(200)],
          },
    },
    sprite('ui/inset', { size: full, margin: 2 }),
    sprite(picture, { at: 'left', x: i ? 1 : 8, size: i ? [42, 42] : [58, 58] }),
    text('0', 'amount', { id: 'value', at: 'right', x: i ? -6 : -14, size: i ? [28, 30] : [70, 44], fontSize: i ? 24 : 38 }),
    i === 0 && [flash('#ff9a4a'), sparks],
  );

const shelf = (theme: string): SourceNode => {
  const one = (i: number) => merit(`symbols/${theme}-ingredient-${i}`, i + 1);
  return container(
    { size: [168, 246], upright: { size: [412, 124] } },
    sprite(`${theme}/panel`, { size: full }),
    column(
      { size: ['own', 'own'], gap: 3, upright: { flow: 'right' } },
      merit(`${theme}/pot`, 0),
      column(
        { size: ['own', 'own'], gap: 3, upright: { flow: 'right' } },
        [[0, 1], [2, 3], [4]].map((line) => row({ size: ['own', 'own'], gap: 4, upright: { flow: 'down' } }, line.map(one))),
      ),
    ),
  );
};

/** What is wanted, how much of it has come, and how many spins are left for the rest. */
const task = (theme: string): SourceNode =>
  container(
    {
      id: 'progress_panel',
      size: [168, 132],
      upright: { size: [200, 124] },
      states: {
        start: [shown, sound('win-2'), par(to({ scale: [0.4, 1] }, 420, 'spring'), flare(700), burst(130))],
        update: [sound('coin'), to({ scale: 1.06 }, 90), to({ scale: 1 }, 200, 'spring')],
        lost: [to({ tint: '#8a7a90' }, 300), wait(500), par(to({ scale: 0.5, alpha: 0 }, 260, 'in'))],
        end: to({ visible: false, scale: 1, alpha: 1, tint: '#ffffff' }),
      },
    },
    sprite(`${theme}/panel`, { size: full }),
    container(
      {
        id: 'progress_logo',
        states: {
          anim: [
            sound('win-3'),
            par(on('light', to({ alpha: 1 }, 200)), repeat(3, to({ scale: 1.35 }, 180), to({ scale: 1 }, 180))),
            on('light', to({ alpha: 0 }, 200)),
          ],
        },
      },
      container({ id: 'light', alpha: 0 }, rays(330, '#ffe46a', { turnMs: 6000 })),
      looks(
        { id: 'progress_type', x: -38, y: -14 },
        Object.fromEntries(ingredients.map((_, i) => [`type_${i}`, sprite(`symbols/${theme}-ingredient-${i}`, { size: [76, 76] })])),
      ),
    ),
    text('', 'amount', {
      id: 'icon_counter',
      at: 'right',
      x: -12,
      y: -14,
      size: [70, 46],
      fontSize: 36,
      states: { show: shown, hide: gone },
    }),
    text('machine_spins_left', 'caption', {
      at: 'bottom',
      x: -18,
      y: -12,
      size: [104, 20],
      fontSize: 19,
      ...onlyWithRoom,
      upright: { x: -24, scale: 1.2 },
    }),
    text('', 'amount', {
      id: 'spin_counter',
      at: 'bottom right',
      x: -12,
      y: -7,
      size: [44, 28],
      fontSize: 25,
      states: { show: shown, hide: gone },
    }),
    flash('#ff9a4a'),
    sparks,
  );

/** A pot on the frame's edge, with bubbles that rise from it, and the free spins that are left. */
const pot = (theme: string): SourceNode =>
  container(
    {
      id: 'bubbling_counter',
      at: 'bottom',
      x: -146,
      y: 46,
      size: [170, 48],
      hidden: true,
      upright: { y: 36 },
      states: {
        show: [shown, to({ scale: [0, 1] }, 420, 'spring')],
        bubble: par(
          [to({ scale: 1.12 }, 100), to({ scale: 1 }, 300, 'spring')],
          ...[0, 1, 2, 3].map((i) => on(`bubble_${i}`, wait(70 * i), par(to({ y: [0, -70] }, 460), to({ alpha: [1, 0] }, 460, 'in')))),
        ),
        hide: gone,
      },
    },
    halo(240, '#ff9a4a', { size: [240, 130], alpha: 0.7 }),
    sprite('ui/meter-red', { size: full }),
    [0, 1, 2, 3].map((i) => sprite('fx/halo', { id: `bubble_${i}`, x: i * 15 - 62, y: -26, size: [32, 32], tint: '#ffe0a8', alpha: 0 })),
    sprite(`${theme}/pot`, { at: 'left', x: -10, y: -6, size: [84, 84] }),
    text('', 'amount', { id: 'count', at: 'right', x: -16, size: [76, 44], fontSize: 38 }),
  );

const pictures = ['tacos', 'burrito', 'chili', 'surprise'];
const dish = (theme: string, item: number): SourceNode => {
  const isKnown = item < dishes.length;
  return button(
    `item_${item}`,
    {
      size: [236, 330],
      ...placeOfFour(item, 252),
      states: {
        win: [sound('win-3'), standsOut],
        dim: to({ alpha: 0.35, scale: 0.9 }, 260),
      },
    },
    lightBehind(640, '#fff0a0'),
    sprite(item === surprise ? 'ui/panel-gold' : `${theme}/panel`, { size: full }),
    halo(230, '#ffe0a0', { y: -100, alpha: 0.6 }),
    sprite(`${theme}/${pictures[item]}`, {
      y: -118,
      size: [176, 176],
      states: { sway: [wait(item * 180), forever(to({ y: -8 }, 700, 'linear'), to({ y: 0 }, 700, 'linear'))] },
      state: 'sway',
    }),
    isKnown
      ? [
          text('', 'shout', { id: 'value', x: -48, y: 60, size: [110, 86], fontSize: 74 }),
          text('', 'amount', { id: 'multiplier', x: 56, y: 62, size: [100, 76], fontSize: 62 }),
        ]
      : text('?', 'shout', { y: 60, size: [200, 96], fontSize: 86 }),
    text(isKnown ? 'machine_free_spins' : 'machine_surprise', 'title', { at: 'bottom', y: -20, size: [206, 32], fontSize: 26 }),
  );
};

/** What the surprise has held. The server may think of any number. */
const revealed = (id: string, x: number): SourceNode => {
  const show = [to({ visible: true }), sound('scatter-3'), to({ scale: [2.6, 1] }, 420, 'spring')];
  return container(
    { id, x, y: 10, size: [360, 260], hidden: true, states: Object.fromEntries(range(100).map((number) => [`win${number}`, show])) },
    halo(520, '#3a0c14', { alpha: 0.9 }),
    text('', 'shout', { id: 'number', size: full, fontSize: 210 }),
  );
};

export const look: Look = (theme) => ({
  around: { left: shelf(theme), right: task(theme), reels: pot(theme) },
  scenes: {
    ...Object.fromEntries(
      ingredients.map((_, i) => [
        flyScene(i),
        container(
          { states: { fly: forever(to({ angle: -16 }, 120, 'linear'), to({ angle: 16 }, 120, 'linear')) } },
          halo(170, '#ffb04a', { alpha: 0.9 }),
          sprite(`symbols/${theme}-ingredient-${i}`),
        ),
      ]),
    ),
    [scene]: pickScene(
      'machine_choose',
      worldStage(theme, '#a05058', '#ff8a30'),
      pictures.map((_, item) => dish(theme, item)),
      revealed('txt_freeSpins', -190),
      revealed('txt_multiplier', 190),
    ),
  },
});
