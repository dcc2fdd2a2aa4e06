import { full, list, scene } from '../../engine/scenes/source.ts';

export default scene('Widgets/sceneWidgetsPanel.object', list('widgets', { size: full, gap: 6, snap: 'edge', upright: { flow: 'right' } }));
