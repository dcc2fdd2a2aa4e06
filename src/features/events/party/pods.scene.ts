import { podTypes } from './look.ts';
import { podScene } from './scenery.ts';

export default podTypes.map(podScene);
