import { scene } from '../../engine/scenes/source.ts';
import { roundButton } from '../look/buttons.ts';

export default scene('FeatureToolkit/Troubleshoot/sceneInfoButton.object', roundButton('troubleshootBtn', 'help', { size: 36 }));
