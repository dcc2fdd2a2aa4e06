import { scrollGamesTable } from '../../../lobby/hall/api.ts';
import { reaches } from '../../../runtime/observable.ts';
import { stories } from '../../../stand-in/story.ts';
import { featurePreviews } from './api.ts';

export default stories(
  { isInRoom: true, closes: [] },
  {
    'the bar of purchases': {
      async opens(host) {
        await reaches(host, host.get(featurePreviews), (all) => all.some(({ type }) => type === 'PURCHASE_BAR'));
        scrollGamesTable(host, { itemId: 'preview PURCHASE_BAR', isImmediate: true });
      },
      sees: 'barHolder',
    },
  },
);
