/** Other people on the screen: the face in a `portrait` of the look kit, and the name beside it. */

import { colorOf } from '../../engine/nodes/values.ts';
import { inOneLine } from '../../engine/text/markup.ts';
import { digits, letters } from '../../runtime/base/letters.ts';
import { setTrimmedText } from './nodes.ts';
import { holder, label, picture, type View } from './view.ts';

/** `sceneView(path, { ...personParts(), score: label('scoreTxt') })`, for a `portrait('avatar', …)` and a text `nameTxt`. */
export const personParts = (portrait = 'avatar', name = 'nameTxt') => ({
  avatar: picture(portrait),
  avatarGround: holder(`${portrait}Mask`),
  avatarNone: holder(`${portrait}None`),
  avatarLetter: label(`${portrait}Txt`),
  avatarFrame: holder(`${portrait}Frame`),
  avatarOnline: holder(`${portrait}Online`),
  name: label(name),
});

export interface PersonLook {
  readonly name: string;
  /** The address of their picture. Without one, until it has come, and if it never does, their initial stands there. */
  readonly avatar?: string | undefined;
  /** The colour of a second ring, such as that of a leader. */
  readonly frame?: string | undefined;
  /** A green dot. */
  readonly isOnline?: boolean | undefined;
}

const grounds = ['#e0407c', '#7a48e0', '#2a78e0', '#0c9a9a', '#3a9a3c', '#d8741c', '#c83a3a', '#5a5ad0'];

const firstLetter = new RegExp(`[${letters}${digits}]`, 'u');

export function showPerson(view: View<ReturnType<typeof personParts>>, { name, avatar = '', frame, isOnline = false }: PersonLook): void {
  const shown = inOneLine(name);
  const initial = firstLetter.exec(shown)?.[0].toUpperCase() ?? '';
  const sum = Array.from(shown).reduce((sum, letter) => sum + letter.codePointAt(0)!, 0);
  setTrimmedText(view.name, shown);
  view.avatarLetter.text = initial;
  view.avatarNone.visible = initial === '';
  view.avatarGround.color = colorOf(grounds[sum % grounds.length]!);
  view.avatarFrame.visible = frame !== undefined;
  if (frame) view.avatarFrame.color = colorOf(frame);
  view.avatarOnline.visible = isOnline;
  view.avatar.picture = avatar;
}
