import { event, request, topic } from '../../../runtime/bus.ts';

/** Whose picture is wanted; the fields are those of the server's user records. */
export interface UserAvatarRequest {
  readonly userId: string;
  /** `avatarImageCustom`: a picture that they have chosen. */
  readonly iconIdx: string | null;
  /** `photoUrl`: their picture on a social network. */
  readonly socialPhotoUrl: string | null;
}
export interface UserAvatarModel {
  readonly userId: string;
  readonly avatarUrl: string | null;
}
export interface UsersAvatarListModel {
  readonly userProfiles: readonly UserAvatarModel[];
}

export interface ProfileInfoModel {
  readonly name: string;
  readonly avatarUrl: string;
  /** Of the chosen picture; empty where the player has chosen none. */
  readonly iconIdx: string;
}

/** FORCE_OPEN in any case; IF_UNNAMED only for players who still have the name that they were given. */
export type ProfileOpeningMode = 'FORCE_OPEN' | 'IF_UNNAMED';
/** UNKNOWN: it could not be opened. CLOSED: the player is through with it, or need not see it. */
export type ProfileResult = 'UNKNOWN' | 'CLOSED';

/** Answers of features that are switched off, and of those who know nothing. */
export const EMPTY_AVATAR: UserAvatarModel = { userId: '', avatarUrl: null };
export const EMPTY_AVATARS: UsersAvatarListModel = { userProfiles: [] };
export const WITH_ERROR: ProfileInfoModel = { name: '', avatarUrl: '', iconIdx: '' };
export const NO_CHANGE = { avatarUrl: '' };

/** The player's name and picture, and the pictures of everybody else. */
export const Profile = topic('PROFILE', {
  open: request<{ openingMode: ProfileOpeningMode }, ProfileResult>('OpenProfile', 'UNKNOWN'),
  info: request<void, ProfileInfoModel>('ProfileInfo', WITH_ERROR),
  /** In the order of the request, also for players without a profile of their own. */
  getUsersAvatarList: request<readonly UserAvatarRequest[], UsersAvatarListModel>('GetUsersAvatarList', EMPTY_AVATARS),
  getUserAvatar: request<UserAvatarRequest | null, UserAvatarModel>('GetUserAvatarList', EMPTY_AVATAR),
  setCharacter: request<{ iconIdx: string }, { readonly avatarUrl: string }>('SetCharacter', NO_CHANGE),
  /** The player has another name or picture. */
  changed: event<ProfileInfoModel>('ProfileChanged'),
});
