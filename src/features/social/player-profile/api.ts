import { event, request, topic } from '../../../runtime/bus.ts';

export const PlayerProfile = topic('GB.PlayerProfile', {
  openPage: request<'HOME' | 'STASH'>('OpenProfilePage'),
  openBenefits: request('OpenProfileBenefits'),
  /** The address of the player's picture, for the upper bar. */
  getAvatar: request<void, string>('GetAvatar', ''),
  avatarChanged: event<string>('AvatarChanged'),
});
