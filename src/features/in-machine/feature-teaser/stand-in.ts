import { unlockLevelOf } from '../../../stand-in/calendar.ts';
import { operators } from '../../../stand-in/operators.ts';

const teasers = [
  { level: unlockLevelOf('Quest'), title: 'teaser_quest', image: 'ui/scroll' },
  { level: unlockLevelOf('ClubV2'), title: 'teaser_club', image: 'ui/shield' },
  { level: unlockLevelOf('HallOfFame'), title: 'teaser_fame', image: 'ui/trophy' },
];

operators({ settings: { FEATURE_TEASER: { teasers } } });
