/*
 * Sets up two stories for a player put at rank 24 with 400,000 coins: the benefits, opened by a
 * request, and the rank-up, which a message told to the player brings.
 */
import { tell } from '../../../stand-in/people.ts';
import { stories } from '../../../stand-in/story.ts';
import { Ranks } from './api.ts';
import { RankUp } from './server.ts';
import { rankOf } from './stand-in.ts';

export default stories(
  { given: (player) => Object.assign(rankOf(player), { rank: 24, coins: 400_000 }) },
  {
    benefits: { opens: (host) => host.ask(Ranks.showBenefits), sees: 'freePercentTxt', closes: ['backBtn'] },
    rankUp: { happens: (player) => tell(player, RankUp, { rank: 24 }), sees: 'benefitsBtn', closes: ['closeBtn'] },
  },
);
