import { endsIn, int, list, maybe, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

const UserState = {
  /** When the next free chest can be opened. */
  timeToFreeChest: endsIn,
  /** The one that was opened last, of the grades from 1. */
  openedChest: maybe({ id: must(text), grade: must(int), bundleId: text }),
  /** For each grade, what can be in it. */
  grades: list({ grade: must(int), bundleId: text }),
};
export type EnhancerUserState = Readonly<Of<typeof UserState>>;

export const EnhancerServer = server('stage_data:enhancer_mini_game_service_path', {
  getEnhancedChestUserState: get('enhanced-chest/state', {}, maybe(UserState)),
  activateFreeChest: post('enhanced-chest/activate-free', {}, maybe(UserState), { hasGuid: true }),
});
