import { feature } from '../../../framework/feature.ts';
import { tellStory } from './machine.ts';

export default feature({ game: [tellStory] });
