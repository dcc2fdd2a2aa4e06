import { container, fill, full, scene, sprite } from '../../engine/scenes/source.ts';
import { closeButton } from '../look/buttons.ts';

export default scene(
  'FeatureToolkit/Video/sceneVideoPlayer@.object',
  container(
    { id: 'videoArea' },
    container(
      { id: 'videoFrame', size: [640, 360] },
      container({ id: 'videoBtn' }, fill('#07021a', { size: full })),
      sprite('kit/card-edge', { size: full, margin: -4 }),
      container({ id: 'paused', size: [128, 128] }, sprite('ui/round-green', { size: full }), sprite('kit/play', { x: 5 })),
      closeButton('closeBtn', { x: 22, y: -22 }),
    ),
  ),
);
