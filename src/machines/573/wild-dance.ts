import { container, on, par, type SourceNode, sprite, type Step, to, wait } from '../../engine/scenes/source.ts';
import { rays } from '../../framework/look/parts.ts';
import { flare, flash } from '../../machine/look/light.ts';
import { pictureOfIcon } from '../../machine/look/parts.ts';
import type { Machine } from '../../machine/machine.ts';
import { range } from '../../runtime/numbers.ts';
import { goldenPanda, sticky, wild } from './icons.ts';

const crouch = to({ scaleX: 1.14, scaleY: 0.82, y: 10 }, 110);
const land = [to({ scaleX: 1.14, scaleY: 0.86, y: 8 }, 80), to({ scaleX: 1, scaleY: 1, y: 0 }, 260, 'spring')];
/** A panda leaps up and rolls over in the air. */
const somersault: Step[] = [
  crouch,
  par(to({ angle: [0, 360] }, 520, 'linear'), [
    to({ scaleX: 1.14, scaleY: 1.14, y: -34 }, 270, 'out'),
    to({ scaleX: 1, scaleY: 1, y: 0 }, 250, 'in'),
  ]),
  to({ angle: 0 }),
  land,
];
/** The tiger draws back, pounces at the player and roars. */
const pounce: Step[] = [
  to({ scaleX: 0.82, scaleY: 0.82, y: 6 }, 170),
  to({ scaleX: 1.42, scaleY: 1.42, y: -6 }, 130, 'in'),
  [-6, 6, -5, 5, 0].map((angle) => to({ angle }, 62)),
  land,
];

const leaves = range(7).map((i) => ({
  id: `leaf_${i}`,
  x: 142 * Math.cos(i * 0.9 + 0.3),
  y: 116 * Math.sin(i * 0.9 + 0.3),
  angle: i * 51,
}));
const scatterLeaves = par(
  ...leaves.map(({ id, x, y, angle }) =>
    on(
      id,
      to({ x: 0.3 * x, y: 0.3 * y, angle, scale: 0.5, alpha: 1 }),
      par(to({ x, y, angle: angle + 220, scale: 1 }, 760, 'out'), [wait(430), to({ alpha: 0 }, 330)]),
    ),
  ),
);

const dances: Readonly<Record<number, Step[]>> = {
  [wild]: somersault,
  [sticky[0]]: somersault,
  [sticky[1]]: pounce,
  [goldenPanda]: somersault,
};

/** What wilds do when they win, each in its own way, among leaves of bamboo. */
export const wildDances = (machine: Machine): SourceNode[] =>
  Object.entries(dances).map(([icon, dance]) =>
    container(
      {
        id: `icon_${icon}`,
        states: {
          win: par(
            flare(800),
            on('rays', to({ alpha: [0, 0.9] }, 160), wait(560), to({ alpha: 0 }, 300)),
            on('figure', ...dance),
            scatterLeaves,
          ),
        },
      },
      rays(250, '#ffe46a', { id: 'rays', alpha: 0 }),
      flash(),
      container(
        { scale: machine.oversize?.[Number(icon)] ?? 1 },
        sprite(`symbols/${pictureOfIcon(machine, Number(icon))}`, { id: 'figure' }),
      ),
      leaves.map(({ id }) => sprite('573/leaf', { id, size: [46, 37], alpha: 0 })),
    ),
  );
