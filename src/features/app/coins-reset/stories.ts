import { stories } from '../../../stand-in/story.ts';
import { convertCoins } from './stand-in.ts';

export default stories({ given: (player) => convertCoins(player) }, { explained: { sees: 'extraTxt' } });
