import { request, topic } from '../../../runtime/bus.ts';

/** How the player has got there. `FROM_CARD_RECEIVE`: cards have just come, so that trouble is no news for them. */
export type ShinyChallengeNavigationState = 'UNDEFINED' | 'FROM_CARD_RECEIVE';

export interface OpenShinyChallenge {
  /** The regular album; unless said, the one that the player collects. */
  readonly albumId?: number;
  readonly navigationState?: ShinyChallengeNavigationState;
  /** Shiny cards that appear with a flourish, by the ids of their shiny versions. */
  readonly newCards?: readonly number[];
}

/** Shiny cards are collected beside the album, in a challenge of their own. */
export const ShinyChallenge = topic('GB.ShinyChallenge', {
  /** Answers when the player has left it. */
  open: request<OpenShinyChallenge>('OpenShinyChallenge'),
});
