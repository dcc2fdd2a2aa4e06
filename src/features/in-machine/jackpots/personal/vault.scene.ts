import { container, full, on, par, scene, sprite, text, to, visible, wait } from '../../../../engine/scenes/source.ts';
import { halo } from '../../../../framework/look/parts.ts';

/** Lying, the sum stands below its name; upright, beside it. */
const amount = (id: string, name: string, line: number) =>
  container(
    { y: 57 * line, size: [176, 54], upright: { y: 41 * line, size: [200, 40] } },
    sprite('JackpotVault/display', { size: full }),
    text(name, 'caption', {
      at: 'top',
      y: 5,
      size: [150, 18],
      fontSize: 18,
      tint: '#9cf0b4',
      upright: { at: 'left', x: 9, y: 0, size: [70, 20] },
    }),
    text('', 'number', {
      id,
      at: 'bottom',
      y: -6,
      size: [156, 26],
      fontSize: 25,
      upright: { at: 'right', x: -9, y: 0, size: [106, 28] },
    }),
  );

export default scene(
  'JackpotVault/sceneVault.object',
  container(
    { size: [176, 290], upright: { size: [204, 130] } },
    container(
      {
        id: 'door',
        at: 'top',
        size: [164, 164],
        scale: 0.72,
        upright: { at: 'middle', y: -90, scale: 0.62 },
        state: 'closed',
        states: {
          closed: [on('leaf', to({ scaleX: 1 }, 420, 'in')), visible('wonTxt', false), on('gleam', to({ alpha: 0 }))],
          opens: [
            on('handle', to({ angle: [0, 240] }, 700)),
            wait(120),
            visible('wonTxt'),
            par(on('leaf', to({ scaleX: 0.08 }, 520, 'in')), on('gleam', to({ alpha: [0, 0.9] }, 520))),
            on('wonTxt', to({ scale: [0.5, 1.15] }, 400, 'spring')),
            wait(1200),
          ],
        },
      },
      sprite('JackpotVault/wall', { size: full }),
      halo(220, '#ffe25a', { id: 'gleam', alpha: 0 }),
      container(
        { id: 'leaf', size: [138, 138], pivot: 'left' },
        sprite('JackpotVault/door', { size: full }),
        sprite('JackpotVault/handle', { id: 'handle', size: [64, 64] }),
      ),
      text('', 'label', { id: 'wonTxt', size: [140, 44], fontSize: 33, hidden: true }), // white: behind it lies gold
    ),
    container(
      { at: 'bottom', size: [176, 168], upright: { size: [200, 124] } },
      amount('grandTxt', 'GRAND', -1),
      amount('majorTxt', 'MAJOR', 0),
      amount('miniTxt', 'MINI', 1),
    ),
  ),
);
