import { podScene } from './scenery.ts';
import { podTypes } from './theme.ts';

export default podTypes.map(podScene);
