import {
  button,
  column,
  container,
  forever,
  full,
  looks,
  on,
  par,
  sound,
  type SourceNode,
  sprite,
  text,
  to,
  wait,
} from '../../engine/scenes/source.ts';
import { coinShower } from '../../framework/look/particles.ts';
import { halo, rays } from '../../framework/look/parts.ts';
import { stage } from '../../framework/look/popups.ts';
import { pickScene } from '../../machine/kit/pick-bonus.look.ts';
import type { Look } from '../../machine/look/parts.ts';
import { amount, greatMoment, heaps } from '../../machine/look/popups.ts';
import { worldStage } from '../../machine/look/world.ts';
import { sceneFor, touchOverlay } from './multiplied-win.ts';
import { rounds, scene } from './podium.ts';

/** The winner stands in the middle. */
const steps = [
  { x: 262, height: 250, panel: 'pink', tint: '#ffb080' },
  { x: -262, height: 310, panel: 'blue', tint: '#c8d8f0' },
  { x: 0, height: 380, panel: 'gold', tint: '#ffd04a' },
] as const;
const ground = 250;

const step = (theme: string, mode: number): SourceNode => {
  const { medal } = rounds[mode]!;
  const { x, height, panel } = steps[mode]!;
  return button(
    `item_${mode}`,
    {
      size: [252, height],
      x,
      y: ground - height / 2,
      upright: { x: x * 0.88, scale: 0.88 },
      states: {
        up: [wait(160 * mode), par(to({ alpha: [0, 1], brightness: 1 }, 200), to({ y: [height, 0] }, 460, 'spring'))],
        dim: to({ brightness: 0.45, alpha: 1 }, 300),
        win: [
          sound('win-3'),
          par(on('light', to({ alpha: 1 }, 240)), on('medal', to({ scale: [1, 1.5] }, 460, 'spring'), to({ scale: 1 }, 200))),
          wait(500),
        ],
      },
    },
    container({ id: 'light', alpha: 0, y: -height / 2 }, rays(760, '#fff6b8', { turnMs: 8000, alpha: 0.9 })),
    sprite(`ui/panel-${panel}`, { size: full }),
    sprite(`${theme}/medal-${medal}`, { id: 'medal', at: 'top', y: -74, size: [128, 128] }),
    column(
      { at: 'top', y: 52, size: ['own', 'own'] },
      text('', 'shout', { id: 'value', size: [220, 84], fontSize: 80 }),
      text('machine_free_spins', 'title', { size: [226, 32], fontSize: 27 }),
    ),
    text('', 'amount', { id: 'multiplier', at: 'bottom', y: -12, size: [200, 66], fontSize: 58 }),
  );
};

const multiplied = (theme: string, { medal }: (typeof rounds)[number], tint: string): SourceNode =>
  greatMoment(
    stage('red'),
    coinShower(24),
    heaps(),
    rays(1000, tint, { y: -190, alpha: 0.8 }),
    sprite(`${theme}/medal-${medal}`, {
      y: -212,
      size: [180, 180],
      states: { swing: forever(to({ angle: -8 }, 900, 'linear'), to({ angle: 8 }, 900, 'linear')) },
      state: 'swing',
    }),
    container(
      { x: 190, y: -190, size: [180, 130], upright: { x: 170 } },
      looks(
        { id: 'multipliers' },
        Object.fromEntries(
          rounds.map(({ multiplier }) => [
            `multiplier_${multiplier}`,
            text(`×${multiplier}`, 'shout', { size: [180, 130], fontSize: 110 }),
          ]),
        ),
      ),
    ),
    text('machine_multiplied_win', 'shout', { y: -62, size: [680, 110], fontSize: 84 }),
    text('', 'title', { id: 'txt_formula', y: 22, size: [680, 54], fontSize: 42 }),
    amount({ y: 116, size: [680, 120], fit: 0.92 }, 92),
    text('machine_tap_to_go_on', 'title', {
      y: 236,
      size: [600, 46],
      fontSize: 34,
      states: { blink: forever(to({ alpha: 0.4 }, 600, 'linear'), to({ alpha: 1 }, 600, 'linear')) },
      state: 'blink',
    }),
    button(touchOverlay, { size: full }, halo(10, '#ffffff', { alpha: 0 })),
  );

export const look: Look = (theme) => ({
  scenes: {
    [scene]: pickScene(
      'machine_podium',
      worldStage(theme, '#c8a0b8', '#ffe08a'),
      rounds.map((_, mode) => step(theme, mode)),
    ),
    ...Object.fromEntries(rounds.map((round, i) => [sceneFor(round.multiplier), multiplied(theme, round, steps[i]!.tint)])),
  },
});
