import { container, forever, scene, sprite, text, to } from '../../engine/scenes/source.ts';
import { progressBar } from '../../framework/look/parts.ts';

/** As large as the boosters beside it. */
export default scene(
  'BottomBar2023/sceneHrPower.object',
  container(
    {
      id: 'hrPower',
      states: { charging: to({ scale: 1 }, 200), promo: forever(to({ scale: 1.08 }, 500, 'linear'), to({ scale: 1 }, 500, 'linear')) },
    },
    progressBar('powerProgress', { size: [112, 28], colour: 'gold' }),
    sprite('ui/wheel', { at: 'left', x: -10, size: [40, 40] }),
    text('', 'label-small', { id: 'powerTxt', x: 12, size: [76, 26] }),
  ),
);
