import { container, forever, frames, scene, to } from '../../engine/scenes/source.ts';
import { halo } from '../../framework/look/parts.ts';

const turn = [1, 2, 3, 4, 5, 6, 5, 4, 3, 2].map((i) => `fx/coin-${i}`);

export default scene(
  'CoinsFlyAnimation/sceneCoinsRotation.object',
  container(
    { id: 'rotatingCoin', size: [120, 120] },
    halo(240, '#ffe46a'),
    frames(turn, { size: [120, 120], states: { turn: forever(to({ frame: [0, turn.length] }, 700, 'linear')) }, state: 'turn' }),
  ),
);
