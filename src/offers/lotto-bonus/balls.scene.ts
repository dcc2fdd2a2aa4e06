import { container, full, on, scene, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';
import { GOLDEN_COLOR } from './values.ts';

const number = (size: number) => text('', 'badge', { id: 'multiplierTxt', tint: '#3a0a50', size: [`${58}%`, `${50}%`], fontSize: size });

const ball = container(
  { size: full },
  container(
    {
      id: 'ballColor',
      size: full,
      states: Object.fromEntries(
        Array.from({ length: GOLDEN_COLOR + 1 }, (_, i) => [`color${i}`, on('ballLook', to({ picture: `LottoBonus/ball-${i}` }))]),
      ),
      state: 'color0',
    },
    sprite('LottoBonus/ball-0', { id: 'ballLook', size: full }),
  ),
  number(200),
  halo(260, '#fff6c8', {
    id: 'ballLight',
    alpha: 0,
    blend: 'add',
    states: { default: to({ alpha: 0 }), multiplied: [to({ alpha: [0.9, 0], scale: [0.3, 1.1] }, 460)] },
  }),
);

export default [
  scene('LottoBonus/Ball/sceneBall.object', ball),
  scene('LottoBonus/Ball/sceneStrongBall.object', container({ size: full }, sprite('LottoBonus/strong-ball', { size: full }), number(200))),
  scene(
    'LottoBonus/FeatureWidget/sceneFeatureIcon.object',
    container(
      { id: 'container_icon', size: [280, 280], fit: 1 },
      halo(420, '#e8ffb0', { alpha: 0.7 }),
      sprite('LottoBonus/pedestal-free', { at: 'bottom', y: -2, size: [170, 69] }),
      container(
        { at: 'top', y: 4, size: [230, 230] },
        sprite('LottoBonus/glass-back', { size: full }),
        (
          [
            [0, -48, 1],
            [-50, 4, 4],
            [50, 4, 0],
            [-26, 58, 7],
            [34, 58, 2],
          ] as const
        ).map(([x, y, look]) => sprite(`LottoBonus/ball-${look}`, { x, y, size: [62, 62] })),
        sprite('LottoBonus/glass-front', { size: full }),
      ),
    ),
  ),
];
