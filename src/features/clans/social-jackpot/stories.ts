import { switchFor } from '../../../stand-in/flags.ts';
import { stories } from '../../../stand-in/story.ts';

export default stories(
  { isAlone: true, sees: 'WyxSocialJackpot' },
  { 'on the tiles': (player) => switchFor(player, { WyxSocialJackpot: true }) },
);
