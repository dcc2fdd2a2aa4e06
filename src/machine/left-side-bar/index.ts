import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { MachineSidePanelOutlet } from '../api.ts';
import { leftSideBar } from './side-bar.ts';

export default feature({ game: [fill(MachineSidePanelOutlet, leftSideBar)] });
