import { list, scene } from '../../engine/scenes/source.ts';

export default scene(
  'Widgets/sceneWidgetsPanel.object',
  list('widgets', { size: [116, 270], gap: 6, snap: 'edge', upright: { flow: 'right', size: [170, 132] } }),
);
