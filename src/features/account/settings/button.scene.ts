import { scene } from '../../../engine/scenes/source.ts';
import { roundButton } from '../../../framework/look/buttons.ts';

export default scene('FeatureToolkit/SettingsButton/sceneSettingsButton.object', roundButton('settingsBtn', 'settings'));
