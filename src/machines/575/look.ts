import {
  button,
  column,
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
import { halo } from '../../framework/look/parts.ts';
import { left, lightBehind, pickScene, standsOut } from '../../machine/kit/pick-bonus.look.ts';
import { burst, flare, flash, glowingFrame, sparks } from '../../machine/look/light.ts';
import { greysOut, type Look, onlyWithRoom, small, spark } from '../../machine/look/parts.ts';
import { festiveStage } from '../../machine/look/world.ts';
import { range } from '../../runtime/numbers.ts';
import { boxNode, coinScene, modeButton, selectionScreen } from './ponies.ts';
import { boxSizes } from './win-box.ts';

const [reels, rows] = [5, 3];

/** A small field with a frame of that size on it. */
const model = (size: number, unit: number): SourceNode => {
  const gap = unit * 0.14;
  return container(
    { size: [reels * (unit + gap), rows * (unit + gap)] },
    column(
      { columns: reels, gap, size: ['own', 'own'] },
      range(reels * rows).map(() => sprite('ui/inset', { size: [unit, unit] })),
    ),
    container(
      { size: [size * (unit + gap) + 2, size * (unit + gap) + 2], ...(size === 2 && { x: -(unit + gap) / 2, y: -(unit + gap) / 2 }) },
      sprite('ui/reel-light', { size: full, margin: -3, tint: '#ffe06a' }),
    ),
  );
};

const corners = { 'top left': [-20, -20], 'top right': [20, -20], 'bottom left': [-20, 20], 'bottom right': [20, 20] } as const;
/** As many cells wide and high. */
const frame = (size: number): SourceNode =>
  container(
    { size: [`${100 * size}%`, `${100 * size}%`] },
    sprite('ui/reel-light', { size: full, margin: -7, tint: '#ffd040' }),
    glowingFrame('#fff4b0', { margin: -2 }),
    (Object.keys(corners) as (keyof typeof corners)[]).map((at) =>
      sprite('ui/star', { at, x: corners[at][0], y: corners[at][1], size: [40, 40] }),
    ),
  );

export const look: Look = (theme) => ({
  around: {
    hasBulbs: true,
    lights: { freeSpins_1: ['#8a4cf0', '#b03cff'] },
    reels: container(
      {
        id: boxNode,
        order: -1, // its lower edge lies where free spins are counted
        size: [`${100 / reels}%`, `${100 / rows}%`],
        hidden: true,
        states: {
          default: to({ visible: false }),
          show: to({ visible: true }),
          max: [to({ visible: true }), flare(700)],
          catch: [
            sound('scatter-2', 0.6),
            par(flare(600), burst(200, 600), on('shaking', repeat(3, to({ scale: 1.04 }, 80), to({ scale: 1 }, 80)))),
          ],
        },
      },
      flash('#ffe06a'),
      container(
        { id: 'shaking' },
        looks({ id: `${boxNode}_frame` }, Object.fromEntries(boxSizes.map((size) => [`size_${size}`, frame(size)]))),
      ),
      sparks,
    ),
    left: button(
      modeButton,
      { size: [168, 140], narrow: small, states: greysOut() },
      sprite(`${theme}/panel`, { size: full }),
      text('machine_frame', 'caption', { at: 'top', y: 12, size: [150, 22], fontSize: 20, ...onlyWithRoom }),
      looks(
        { id: `${modeButton}_size`, y: -2, size: [130, 74], narrow: { scale: 0.72, y: -6 } },
        Object.fromEntries(boxSizes.map((size) => [`size_${size}`, model(size, 15)])),
      ),
      text('', 'amount', { id: 'txt_modeBet', at: 'bottom', y: -8, size: [140, 28], fontSize: 25 }),
    ),
  },
  scenes: {
    [selectionScreen]: pickScene(
      'machine_choose_frame',
      festiveStage(theme),
      boxSizes.map((size, mode) => {
        return button(
          `btn_${mode}`,
          {
            size: [266, 320],
            x: (mode - 1) * 290,
            upright: { x: mode ? (mode - 1.5) * 340 : 0, y: mode ? 320 : -76, scale: 1.17 },
            states: { left, open: [sound('win-2'), standsOut, wait(400)] },
          },
          lightBehind(560, '#ffe46a'),
          sprite(`${theme}/panel`, { size: full }),
          halo(220, '#ffe46a', { y: -40, alpha: 0.5 }),
          text(`${size} × ${size}`, 'shout', { y: -117, size: [220, 70], fontSize: 58 }),
          container({ y: 0 }, model(size, 35)),
          text('machine_total_bet', 'caption', { at: 'bottom', y: -58, size: [200, 24], fontSize: 20 }),
          text('', 'amount', { id: 'txt_nmbrs', at: 'bottom', y: -12, size: [220, 46], fontSize: 42 }),
        );
      }),
    ),
    [coinScene]: container(
      { states: { show: [sound('coins', 0.7), to({ scale: [0.3, 1.1] }, 240, 'spring')] } },
      spark('#ffd040'),
      text('', 'shout', { id: 'value', size: [170, 70], fontSize: 58 }),
    ),
  },
});
