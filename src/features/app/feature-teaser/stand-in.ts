import { segments } from '../../../runtime/server/flags.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { operators } from '../../../stand-in/operators.ts';

const teasers = [
  { level: unlockLevelOf(segments.COLLECTIBLES), title: 'teaser_albums', image: 'ui/cards' },
  { level: unlockLevelOf(segments.CLANS), title: 'teaser_clans', image: 'ui/shield' },
];

operators({ settings: { FEATURE_TEASER: { teasers } } });
