import { endsIn, int, list, maybe, must, num, type Of, or, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';

const Milestone = {
  points: num,
  /** The dynamic asset with the picture of what it brings. */
  assetId: text,
  rewards: list({ skuId: must(text), skuData: maybe({ packageId: text, amount: num }) }),
};
export type MilestoneData = Of<typeof Milestone>;

const ShinyChallengeState = {
  /** The album that shiny cards belong to; the regular one, where it has the same id. */
  shinyAlbumId: maybe(int),
  /** So many cards make it complete; more are welcome. */
  requiredCount: or(int, 13),
  /** Those that the player has, by the ids of their shiny versions, in the order in which they came. Where they are missing, the album knows them. */
  cards: maybe(list({ cardId: must(int) })),
  points: maybe(num),
  milestones: list(Milestone),
  finishTime: maybe(endsIn),
};
export type ShinyChallengeState = Of<typeof ShinyChallengeState>;

export const ShinyChallengeServer = server('stage_data:collectibles_shiny_service_path', {
  state: get('challenge/{albumId}', { albumId: must(int) }, ShinyChallengeState, { isRepeatable: false, isForm: true }),
});
