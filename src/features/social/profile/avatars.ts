import { dynamicAsset, optionalAsset } from '../../../runtime/assets/dynamic-assets.ts';
import type { Host } from '../../../runtime/host.ts';
import { EMPTY_AVATAR, EMPTY_AVATARS, type UserAvatarModel, type UserAvatarRequest, type UsersAvatarListModel } from './api.ts';

/** The dynamic asset with the pictures that players can choose, by their index; `name_<index>` is what that character is called. */
export const AVATARS = 'profile_avatars';

/** A chosen picture that is gone gives none, also where a photo is known: the player wanted the other one. */
export async function avatarUrlOf(host: Host, { iconIdx, socialPhotoUrl }: Omit<UserAvatarRequest, 'userId'>): Promise<string | null> {
  if (!iconIdx) return socialPhotoUrl;
  return (await optionalAsset(host, AVATARS))?.text(iconIdx) ?? null;
}

const modelOf = async (host: Host, user: UserAvatarRequest): Promise<UserAvatarModel> => ({
  userId: user.userId,
  avatarUrl: await avatarUrlOf(host, user),
});

export const getUserAvatar = async (host: Host, user: UserAvatarRequest | null): Promise<UserAvatarModel> =>
  user ? modelOf(host, user) : EMPTY_AVATAR;

export async function getUsersAvatarList(host: Host, users: readonly UserAvatarRequest[]): Promise<UsersAvatarListModel> {
  const userProfiles: UserAvatarModel[] = [];
  for (const user of users) userProfiles.push(await modelOf(host, user));
  return userProfiles.length > 0 ? { userProfiles } : EMPTY_AVATARS;
}

/** A picture that the player can choose. */
export interface Character {
  readonly id: string;
  readonly url: string;
  readonly name: string;
}

export async function characters(host: Host): Promise<Character[]> {
  const asset = await host.ask(dynamicAsset(AVATARS));
  const indices = asset?.names.filter((name) => /^\d+$/.test(name)) ?? [];
  return indices.map((id) => ({ id, url: asset!.text(id) ?? '', name: asset!.text(`name_${id}`) ?? '' }));
}
