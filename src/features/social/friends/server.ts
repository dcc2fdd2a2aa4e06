import { int, list, must, type Of, text } from '../../../runtime/record.ts';
import { post, server } from '../../../runtime/server.ts';

/** Somebody whom the player knows, and who plays. */
export const Friend = {
  userId: must(int),
  /** As the social network knows them; empty for friends from elsewhere. */
  snId: text,
  name: must(text),
  avatarUrl: text,
  level: int,
};
export type Friend = Of<typeof Friend>;

export const FriendsServer = server('stage_data:friends_server_path', {
  /** Who has come by the player's invitation, and who of these people of their network plays. */
  friends: post('friends', { snIds: list(text) }, { friends: list(Friend) }, { isRepeatable: true }),
});
