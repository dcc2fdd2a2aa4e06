import { column, scene, text } from '../../engine/scenes/source.ts';
import { spinner } from '../look/parts.ts';

export default scene(
  'Popups/CommonPopups/sceneLoadingOverlay.object',
  column(
    { id: 'overlay', gap: 20, size: ['own', 'own'] },
    spinner({ id: 'indicator' }),
    text('', 'label', { id: 'overlayTxt', size: [640, 40] }),
  ),
);
