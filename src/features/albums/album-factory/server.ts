import { endsIn, flag, list, maybe, must, num, type Of, oneOf, text } from '../../../runtime/record.ts';
import { get, message, post, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

const Milestone = {
  /** Points from the milestone before to this one. */
  pointsAmount: num,
  rewards: list(Sku),
  /** It counts its own points only, since nothing comes after it. */
  isOverflow: flag,
  isCollected: flag,
};
const FactoryState = {
  /** Other screens show nothing of it, or in this look. */
  openFullProgressOutside: flag,
  progressType: oneOf('BAR', 'ICON'),
  points: num,
  milestones: list(Milestone),
  finishTime: maybe(endsIn),
};
export type FactoryState = Of<typeof FactoryState>;

export const AlbumFactoryServer = server('stage_data:album_factory_service_path', {
  /** Nothing while the press stands still. */
  state: get('progress', {}, maybe(FactoryState)),
  /** By its place in the list. Each is paid once; asked again, it is told again. */
  collect: post('milestones/collect', { milestone: must(num) }, { rewards: list(Sku), state: maybe(FactoryState) }, { hasGuid: true }),
});

/** The player has points that they have not seen yet. */
export const PointsAdded = message('albumFactory.points', { points: must(num) }, 'REPLAY_LAST');
/** A pack that comes every day, of whichever feature. */
export const NewSubscription = message('cooldownReward.newSubscription', { featureName: text, bonusId: text, configId: text }, 'UNHEARD');
