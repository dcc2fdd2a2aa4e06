import { full, list, scene } from '../../engine/scenes/source.ts';
import { widgetSize } from '../../framework/widgets/size.ts';

export default scene(
  'Widgets/sceneWidgetsPanel.object',
  // Lying, many tabs may leave less height than a tile needs. Upright, what has no room is scrolled to.
  list('widgets', { size: full, minSize: widgetSize, fit: 1, gap: 6, snap: 'edge', upright: { flow: 'right', minSize: [0, 0] } }),
);
