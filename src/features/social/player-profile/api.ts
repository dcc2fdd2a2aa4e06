import type { SceneNode } from '../../../engine/nodes/node.ts';
import { outlet } from '../../../framework/screen/outlets.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList, type Watchable } from '../../../runtime/observable.ts';
import { num, or } from '../../../runtime/record.ts';
import { config } from '../../../runtime/settings.ts';
import type { PlayerProfileNavigation } from './navigation.ts';

export type { PlayerProfileNavigation } from './navigation.ts';

export const playerProfilePages = ['HOME', 'INBOX', 'STASH'] as const;
export type PlayerProfilePageType = (typeof playerProfilePages)[number];

/** The popup with all that belongs to the player: who they are, what they hold, what waits for them. */
export const PlayerProfile = topic('GB.PlayerProfile', {
  /** Answers when the player has closed it. */
  openPage: request<PlayerProfilePageType>('OpenProfilePage'),
  /** What the inner circle brings. */
  openBenefits: request('OpenInnerCircleBenefits'),
  /** Something that the profile shows has changed. */
  updateModel: request('UpdateProfileModelRequest'),
  /** The address of the player's picture, for the upper bar. */
  getAvatar: request<void, string>('GetAvatar', ''),
  avatarChanged: event<string>('AvatarChanged'),
});

/** How far the mouse wheel moves the lists of the popup. */
export const ProfileSettings = config({ PLAYER_PROFILE_SETTINGS_WHEEL_SENSITIVITY: or(num, 1) });

/** 150 by 150 beside the player's level, for the feature that ranks players. */
export const ProfileRankOutlet = outlet('profileRank');

/** A page of the popup that belongs to another feature. */
export interface ProfilePage {
  readonly type: PlayerProfilePageType;
  /** A text's key, and a picture for the menu. */
  readonly caption: string;
  readonly icon: string;
  /** How much waits there. */
  readonly badge?: Watchable<number>;
  /**
   * Fills the page, which is 780 × 520 lying, 590 × 520 on a narrow screen and 624 × 750 upright. The host lives as long
   * as the popup, also while another page shows. After a false the page is made anew on the next visit.
   */
  open(host: Host, into: SceneNode, visit: { readonly details: unknown; readonly navigation: PlayerProfileNavigation }): Promise<boolean>;
}
export const profilePages = perSession(() => new OwnedList<ProfilePage>());

/** `always: [profilePage({ type: 'INBOX', caption: 'inbox_title', icon: 'ui/icon-mail', open: inboxPage })]` */
export const profilePage =
  (page: ProfilePage): Flow =>
  (owner) =>
    owner.get(profilePages).add(owner, page);
