import { label, picture, sceneView, type View } from '../../framework/views/view.ts';

const parts = { name: label('name_txt'), avatar: picture('PlaceAvatarContainer') };
export interface ClanUser {
  readonly id: number;
  readonly name: string;
  readonly avatar: string;
}
/** A clan member on a map. */
export const ClanUserInfo = sceneView('ProgressMapsModule/sceneClanUser.object', parts);

export function setUserData(view: View<typeof parts>, { name, avatar }: ClanUser): void {
  view.name.text = name;
  if (avatar) view.avatar.picture = avatar;
}
