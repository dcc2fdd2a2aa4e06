import { stories } from '../../stand-in/story.ts';
import { scrollGamesTable } from '../hall/api.ts';

export default stories(
  { opens: (host) => scrollGamesTable(host, { itemId: 'playlist picks', isImmediate: true }) },
  { expanded: { taps: ['coverBtn'], sees: 'numberTxt' } },
);
