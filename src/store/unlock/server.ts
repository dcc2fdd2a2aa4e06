import { flag, int, list, must, type Of, text } from '../../runtime/record.ts';
import { get, post, server } from '../../runtime/server.ts';

const UnlockState = {
  feature: must(text),
  unlockLevelId: int,
  /** The player has been told that it is open. */
  isShown: flag,
  /** Its name as a text or the key of one, and the address of its picture. */
  title: text,
  picture: text,
};
export type UnlockState = Of<typeof UnlockState>;

export const UnlockServer = server('stage_data:unlock_features_service_path', {
  features: get('features', {}, { features: list(UnlockState) }),
  update: post('features/state', { feature: must(text), isShown: flag }, {}, { isRepeatable: true }),
});
