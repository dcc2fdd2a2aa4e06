import { int, list, maybe, must, num, type Of } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const ofAlbum = { albumId: must(int) };

const Challenge = {
  milestoneConfiguration: {
    totalCards: int,
    currentCards: int,
    milestones: list({ spins: int, cardsRequired: int, prizes: list({ prizeData: { amount: num } }) }),
  },
};
export type ChallengeConfig = Of<typeof Challenge>;

export const AceChallengeServer = server('stage_data:ace_challenge_service_path', {
  /** Nothing for an album without a challenge. */
  config: get('config', ofAlbum, maybe(Challenge)),
  /** Pays all milestones that have been reached and not been paid yet; there may be none. */
  collect: post('collect', ofAlbum, { rewards: list(Sku), spins: int }, { hasGuid: true }),
});
