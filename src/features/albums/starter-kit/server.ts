import { int, list, maybe, must, num, type Of, text } from '../../../runtime/record.ts';
import { get, server } from '../../../runtime/server.ts';
import { Sku } from '../../../store/rewards/api.ts';

/** The picture of its case, by the name under which the operators keep it. */
const Milestone = { points: num, assetId: text, rewards: maybe(list(Sku)) };
export type MilestoneData = Of<typeof Milestone>;

export const StarterKitServer = server(
  'stage_data:collectibles_storage_service_path',
  {
    /** Points are different cards of the album. Without milestones, only the last card counts. */
    state: get(
      'albums/{albumId}/starterKit',
      { albumId: must(int), iteration: int },
      { points: num, maxPoints: num, assetId: text, milestones: maybe(list(Milestone)) },
    ),
  },
  'SIMPLE',
);
