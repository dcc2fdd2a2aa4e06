/** The player as their social network knows them. */
export interface SocialUser {
  readonly id: string;
  readonly name: string;
  readonly firstName: string;
  readonly lastName: string;
  readonly city: string;
  readonly country: string;
  readonly email: string;
  readonly friendsCount: number;
  /** Those of them who play. */
  readonly friendsInAppCount: number;
  readonly gender: SocialGender;
  readonly likedPages: readonly string[];
  readonly avatarUrl: string;
  readonly accessToken?: string | undefined;
}
export type SocialGender = 'MALE' | 'FEMALE' | 'OTHER';

/** Somebody without a social network. */
export const emptySocialUser = (): SocialUser => ({
  id: '',
  name: 'Player',
  firstName: 'Player',
  lastName: 'Glimmerbay',
  city: 'Unknown',
  country: 'Unknown',
  email: 'Unknown',
  friendsCount: 0,
  friendsInAppCount: 0,
  gender: 'OTHER',
  likedPages: [],
  avatarUrl: '',
});

/** What the network tells of the player. */
export interface SocialProfile extends Omit<SocialUser, 'gender' | 'avatarUrl' | 'accessToken'> {
  readonly gender: number;
  readonly accessToken?: { readonly token: string } | undefined;
}

const genders: readonly SocialGender[] = ['MALE', 'FEMALE', 'OTHER'];

export function toSocialGender(gender: number): SocialGender {
  const known = genders[gender];
  if (!known) throw new RangeError(`The gender ${gender} is none of the network's: 0, 1 or 2.`);
  return known;
}

export const toSocialUser = ({ accessToken, gender, ...profile }: SocialProfile, avatarUrl: string): SocialUser => ({
  ...profile,
  gender: toSocialGender(gender),
  avatarUrl,
  accessToken: accessToken?.token,
});
