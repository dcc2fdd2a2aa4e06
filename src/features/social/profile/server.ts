import { flag, must, type Of, text } from '../../../runtime/record.ts';
import { get, post, server } from '../../../runtime/server.ts';

export const ProfileRecord = {
  name: must(text),
  /** The player has chosen it. */
  isNamed: flag,
  avatarImageCustom: text,
  photoUrl: text,
};
export type ProfileRecord = Of<typeof ProfileRecord>;

export const ProfileServer = server('stage_data:profile_server_path', {
  info: get('profile', {}, ProfileRecord),
  // Saved twice is the same as saved once, so a lost answer may be asked for again.
  save: post('profile', { name: must(text), avatarImageCustom: text }, ProfileRecord, { isRepeatable: true }),
  setCharacter: post('profile/character', { avatarImageCustom: must(text) }, ProfileRecord, { isRepeatable: true }),
});
