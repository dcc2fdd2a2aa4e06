import { stories } from '../../../stand-in/story.ts';
import { giveCards } from '../glim-cards/collection.stand-in.ts';
import { cardsIn, currentAlbum } from '../glim-cards/seasons.stand-in.ts';
import { AceChallenge } from './api.ts';

const give = (copies: number) => (player: Parameters<typeof giveCards>[0]) => {
  const ace = cardsIn(currentAlbum()).find(({ type }) => type === 'ACE')!;
  giveCards(
    player,
    Array.from({ length: copies }, () => ace),
    { triggerType: 'STORY' },
  );
};
export default stories(
  { isAlone: true, opens: (host) => host.ask(AceChallenge.show, { albumId: currentAlbum(), newAces: 3 }), sees: 'coinsTxt' },
  { 'seven aces': { given: give(7) }, 'which ones': { given: give(7), taps: ['acesBtn'], sees: 'cardIconBtn' } },
);
