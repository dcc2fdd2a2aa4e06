/** Who vouches for the player. */
export type SocialPlatform = 'NOT_CHOSEN_YET' | 'STANDALONE' | 'FACEBOOK' | 'HUBSIGN' | 'APPLE_SIGN_IN' | 'GOOGLE_PLAY_GAMES' | 'GUEST';

const abilities = [
  'supportsEmailReminders',
  'supportsCouponCollect',
  'allowsLoginReminders',
  'supportsFbConnect',
  'supportsEmailConnect',
  'supportsFriendGifts',
  'supportsSendCoinsGift',
  'supportsFriendInvites',
  'supportsDovovovurev',
  'hasSocialProfile',
  'socialProfileCanChange',
  'requiresPermissions',
  'handlesDeeplinks',
] as const;
type Ability = (typeof abilities)[number];

/** How the player has logged in, and what may be offered to them therefore. */
export type LoginMode = { readonly id: number; readonly socialPlatform: SocialPlatform } & Readonly<Record<Ability, boolean>>;

const mode = (id: number, socialPlatform: SocialPlatform, ...can: readonly Ability[]): LoginMode => ({
  id,
  socialPlatform,
  ...(Object.fromEntries(abilities.map((ability) => [ability, can.includes(ability)])) as Record<Ability, boolean>),
});

/** The ids are saved on devices. */
export const loginModes = {
  NONE: mode(0, 'NOT_CHOSEN_YET', 'allowsLoginReminders', 'supportsFbConnect'),
  STANDALONE: mode(1, 'STANDALONE', 'allowsLoginReminders', 'supportsFbConnect'),
  FACEBOOK: mode(2, 'FACEBOOK', ...abilities.filter((ability) => !/LoginReminders|Connect$/.test(ability))),
  HUBSIGN: mode(3, 'HUBSIGN', 'supportsFbConnect'),
  PWA_HUBSIGN: mode(4, 'HUBSIGN', 'supportsFbConnect'),
  APPLE_SIGN_IN: mode(5, 'APPLE_SIGN_IN', 'allowsLoginReminders', 'supportsFbConnect'),
  GOOGLE_PLAY_GAMES: mode(6, 'GOOGLE_PLAY_GAMES', 'allowsLoginReminders', 'supportsFbConnect'),
  WEB_GUEST: mode(7, 'GUEST', 'allowsLoginReminders', 'supportsFbConnect', 'supportsEmailConnect'),
} as const;

/** Facebook on our own site, where friends take part only if the page says so. */
export const standaloneFacebook = (isSapEnabled: boolean): LoginMode => ({
  ...loginModes.FACEBOOK,
  id: 8,
  supportsFriendGifts: isSapEnabled,
  supportsSendCoinsGift: isSapEnabled,
  requiresPermissions: isSapEnabled,
  supportsFriendInvites: false,
  supportsDovovovurev: false,
});
