import { stories } from '../../../stand-in/story.ts';
import { convertCoins } from './stand-in.ts';

export default stories(
  { given: (player) => convertCoins(player) },
  { explained: { sees: 'extraTxt' }, 'in a machine': { machine: 7, sees: 'bubbleTxt', closes: ['back'] } },
);
