import { container, holder, scene } from '../../../engine/scenes/source.ts';
import { roundButton } from '../../../framework/look/buttons.ts';

export default [
  scene(
    'FeatureInfo/sceneImageInfo@.object',
    container({ size: [1060, 620], fit: 0.92 }, holder('image'), holder('closeHolder', { at: 'top right', x: 16, y: -16, size: [62, 62] })),
  ),
  scene('Popups/LobbyPopups/sceneCollectiblesCloseButton.object', roundButton('CloseBtn', 'close', { colour: 'red', size: 62 })),
];
