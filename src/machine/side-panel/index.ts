import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { MachineSidePanelOutlet } from '../api.ts';
import { sidePanel } from './panel.ts';

export default feature({ game: [fill(MachineSidePanelOutlet, sidePanel)] });
