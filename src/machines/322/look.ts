import {
  apart,
  container,
  forever,
  full,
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
import { confetti } from '../../framework/look/particles.ts';
import { halo } from '../../framework/look/parts.ts';
import { burst, flare, flash, sparks } from '../../machine/look/light.ts';
import { type Look, whileWaiting, withAnticipatorLayers } from '../../machine/look/parts.ts';
import { bandScene, confettiScene } from './fiesta.ts';
import { garlandScene, glowScene } from './machine.ts';

const flagColours = ['#ff4a8a', '#ffc42e', '#3ad86a', '#38b0ff', '#b04aff', '#ff7a2e'];

/** Paper flags that flutter down the reel. */
const flag = (i: number): SourceNode =>
  sprite('322/flag', {
    id: `flag_${i}`,
    at: 'top',
    x: i % 2 ? 38 : -38,
    y: 12 + i * 62,
    tint: flagColours[i]!,
    pivot: 'top',
    states: { flutter: [wait(i * 70), forever(to({ angle: 22 }, 130, 'linear'), to({ angle: -22 }, 150, 'linear'))] },
    state: 'flutter',
  });

const musicians = ['322/maracas', '322/trumpet', '322/drum'];
/** They jump up along the lower edge of the screen, and leave before the lines are shown. */
const band = container(
  {
    states: {
      show: [
        par(
          on('words', par(to({ scale: [0.3, 1], alpha: [0, 1] }, 360, 'spring'))),
          apart(
            90,
            ...musicians.map((_, i) =>
              on(
                `musician_${i}`,
                to({ y: [260, 0] }, 320, 'spring'),
                repeat(2, to({ y: -26, angle: 12 }, 130), to({ y: 0, angle: -10 }, 140)),
              ),
            ),
          ),
        ),
        par(on('words', to({ alpha: 0 }, 220)), on('musicians', par(to({ y: 300 }, 260, 'in'), to({ alpha: 0 }, 260, 'in')))),
      ],
    },
  },
  confetti({ at: 'top', y: 80 }),
  container(
    { id: 'musicians', at: 'bottom', size: [900, 230], y: -96, fit: 1, upright: { y: -330 } },
    musicians.map((picture, i) => sprite(picture, { id: `musician_${i}`, x: (i - 1) * 290, size: [210, 210] })),
  ),
  container(
    { id: 'words', y: -70 },
    halo(560, '#ff4ab0', { size: [820, 260] }),
    text('machine_fiesta', 'shout', { size: [760, 150], fontSize: 128 }),
  ),
);

export const look: Look = () => ({
  around: {
    inside: {
      ...withAnticipatorLayers,
      paper_0: container(
        {
          id: 'scatter_anticipators',
          alpha: 0,
          order: 1,
          states: {
            show: [to({ alpha: 1 }, 200), forever(to({ alpha: 0.5 }, 260), to({ alpha: 1 }, 260))],
            default: to({ alpha: 0 }, 240),
          },
        },
        sprite('fx/halo', { size: ['130%', '150%'], tint: '#ff4ab0', blend: 'add' }),
      ),
    },
  },
  scenes: {
    [garlandScene]: container(
      { size: full, alpha: 0, states: whileWaiting },
      flagColours.map((_, i) => flag(i)),
      sprite('ui/reel-light', { size: full, margin: -4, tint: '#ffe04a' }),
    ),
    [glowScene]: sprite('fx/halo', { size: ['210%', '130%'], tint: '#ffb02e', alpha: 0, states: whileWaiting }),
    [bandScene]: band,
    [confettiScene]: container(
      {
        states: {
          shake: [sound('coin', 0.5), on('glow', repeat(3, to({ alpha: 0.9, angle: 8 }, 50), to({ alpha: 0.3, angle: -8 }, 50)))],
          burst: par(on('glow', to({ alpha: 0 }, 160)), flare(420), burst(130, 460)),
        },
      },
      sprite('ui/reel-light', { id: 'glow', size: full, tint: '#ff7ad0', alpha: 0 }),
      flash('#ffe04a'),
      sparks,
    ),
  },
});
