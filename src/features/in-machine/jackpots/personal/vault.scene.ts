import { container, full, on, par, scene, sprite, text, to, visible, wait } from '../../../../engine/scenes/source.ts';
import { halo } from '../../../../framework/look/parts.ts';

const amount = (id: string, name: string, y: number) =>
  container(
    { y, size: [164, 38], upright: { size: [200, 40] } },
    sprite('JackpotVault/display', { size: full }),
    text(name, 'caption', {
      at: 'left',
      x: 9,
      size: [52, 20],
      align: 'left',
      fontSize: 15.5,
      tint: '#9cf0b4',
      upright: { size: [54, 20], scale: 1.28 },
    }),
    text('', 'number', { id, at: 'right', x: -9, size: [86, 28], align: 'right', fontSize: 22 }),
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
      text('', 'amount', { id: 'wonTxt', size: [136, 44], fontSize: 30, hidden: true }),
    ),
    container(
      { at: 'bottom', size: [164, 122], upright: { size: [200, 124] } },
      amount('grandTxt', 'GRAND', -41),
      amount('majorTxt', 'MAJOR', 0),
      amount('miniTxt', 'MINI', 41),
    ),
  ),
);
