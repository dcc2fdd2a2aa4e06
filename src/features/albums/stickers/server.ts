import { endsIn, flag, int, list, maybe, moment, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const ActiveSet = {
  /** Of the milestones that belong to it. */
  groupId: must(int),
  albumId: must(int),
  iteration: int,
  setId: must(int),
  /** When it is over. Some servers tell the time that is left instead, and some neither: then it has no end. */
  finishingTimeTicks: maybe(moment),
  finishTime: maybe(endsIn),
  emptyCardBg: text,
  /** Stickers that can be had in the store for now. */
  offers: list({ cardId: must(int), until: endsIn }),
};
export type ActiveSet = Of<typeof ActiveSet>;

const Milestone = {
  id: int,
  stickersRequired: int,
  rewards: list(Sku),
  /** The player has its rewards. A server that doesn't tell pays by itself. */
  isPaid: maybe(flag),
};
export type Milestone = Of<typeof Milestone>;
const StickersMilestoneProgressResponse = {
  /** Stickers that have come since the challenge began. */
  points: int,
  /** Not everybody can win them. */
  rewardLocked: flag,
  milestones: list(Milestone),
};
export type MilestoneProgress = Of<typeof StickersMilestoneProgressResponse>;

const ofSticker = { cardId: must(int), albumId: must(int), iteration: int };
export const StickersServer = server('stage_data:glim_stickers_service_path', {
  /** Nothing while no set of stickers can be collected. */
  activeSet: get('sets/active', {}, maybe(ActiveSet)),
  received: get('received', ofSticker, { ...ofSticker, rewards: list(Sku) }),
});
export const StickersMilestoneServer = server('stage_data:milestone_service_path', {
  progress: get('stickers', { groupId: must(int) }, StickersMilestoneProgressResponse, { isForm: true }),
  /** Each is paid once; asked again, it is told again. */
  collect: post('stickers/collect', { groupId: must(int), milestoneId: must(int) }, { rewards: list(Sku) }, { hasGuid: true }),
});
