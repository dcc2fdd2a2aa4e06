import { personParts } from '../../framework/views/people.ts';
import { sceneView } from '../../framework/views/view.ts';

export interface ClanUser {
  readonly id: number;
  readonly name: string;
  readonly avatar: string;
}
/** A clan member on a map, for `showPerson`. */
export const ClanUserInfo = sceneView('ProgressMapsModule/sceneClanUser.object', personParts('PlaceAvatarContainer', 'name_txt'));
