import { column, container, forever, scene, sprite, text, to } from '../../engine/scenes/source.ts';
import { halo } from '../look/parts.ts';

export default scene(
  'Popups/CommonPopups/sceneLoadingOverlay.object',
  column(
    { id: 'overlay', gap: 20, size: ['own', 'own'] },
    container(
      { id: 'indicator', size: [130, 130], states: { turn: forever(to({ angle: [0, 360] }, 1600, 'linear')) }, state: 'turn' },
      halo(190, '#ffd84a', { alpha: 0.5 }),
      ...Array.from({ length: 8 }, (_, i) => {
        const angle = (i / 8) * 2 * Math.PI;
        return sprite('ui/coin', { x: 46 * Math.cos(angle), y: 46 * Math.sin(angle), scale: 0.26 + i * 0.05 });
      }),
    ),
    text('', 'label', { id: 'overlayTxt', size: [640, 40] }),
  ),
);
