import { feature } from '../../framework/feature.ts';
import { fill } from '../../framework/screen/outlets.ts';
import { AboveBetArrowOutlet, AboveBetOutlet } from '../api.ts';
import { externalArrow } from './external-arrow.ts';
import { aboveBetPanel } from './panel.ts';

export default feature({ game: [fill(AboveBetArrowOutlet, externalArrow), fill(AboveBetOutlet, aboveBetPanel)] });
