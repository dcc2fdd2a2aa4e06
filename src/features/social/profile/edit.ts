/** Lets the player change their name and picture. */

import { hasFlag } from '../../../framework/feature.ts';
import { stayAboveKeyboard } from '../../../framework/popups/above-keyboard.ts';
import { GenericErrorPopup, troubles } from '../../../framework/popups/generic-error.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { covered } from '../../../framework/popups/waiting.ts';
import { rows } from '../../../framework/views/rows.ts';
import {
  button,
  closes,
  counted,
  fetchAssets,
  field,
  holder,
  label,
  list,
  picture,
  sceneView,
  states,
} from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { words } from '../../../runtime/words.ts';
import type { ProfileOpeningMode, ProfileResult } from './api.ts';
import { type Character, characters } from './avatars.ts';
import { isValidName, maxNameLength, tidied } from './name.ts';
import { ProfileServer } from './server.ts';
import { keepRecord, modelOf, profileRecord } from './state.ts';

const assets = 'BadgeBook/Profile';

const Face = sceneView('BadgeBook/Profile/sceneFace.object', {
  choose: button('faceBtn'),
  avatar: picture('avatar'),
  look: states('chosen', 'other', 'mine'),
});

interface Draft {
  readonly name: string;
  /** The picture that the player has without choosing one. */
  readonly avatarUrl: string;
  readonly iconIdx: string;
  readonly faces: readonly Character[];
}

const EditPopup = popup(
  'BadgeBook/Profile/sceneBBProfile.object',
  {
    root: holder('profile'),
    avatar: picture('avatar'),
    avatarName: label('avatarNameTxt'),
    name: field('nameField'),
    placeholder: label('placeholderTxt'),
    rule: label('ruleTxt'),
    faces: list('faces'),
    ok: counted(button('okBtn')),
    close: counted(closes('closeBtn', 'CLOSED')),
  },
  async (view, draft: Draft, host) => {
    const name = new Observable(draft.name);
    const iconIdx = new Observable(draft.iconIdx);
    stayAboveKeyboard(host, view.root, view.name);
    view.name.hint = view.placeholder.text;
    view.name.text = name.value;
    host.on(view.name.changed, (text) => void (name.value = text));
    name.watch(host, () => (view.rule.text = ''));

    /** Who has never chosen may still have the picture of one of them. */
    const current = () => draft.faces.find(({ id, url }) => (iconIdx.value ? id === iconIdx.value : url === draft.avatarUrl));
    const shown = rows(host, view.faces, Face, (face, { id, url }: Character, me) => {
      face.avatar.picture = url;
      iconIdx.watch(me, () => (face.look.state = current()?.id === id ? 'mine' : 'other'));
    });
    host.on(shown.tapped, ([, { id }]) => void (iconIdx.value = id));
    iconIdx.watch(host, () => {
      const face = current();
      view.avatar.picture = face?.url ?? draft.avatarUrl;
      view.avatarName.text = face?.name ?? '';
    });
    shown.show(draft.faces);
    shown.reveal(draft.faces.findIndex(({ id }) => id === current()?.id));

    for (;;) {
      await host.choice({ ok: view.ok.tapped, entered: view.name.entered });
      const wanted = { name: tidied(name.value), avatarImageCustom: iconIdx.value };
      if (wanted.name !== draft.name && !isValidName(wanted.name)) view.rule.text = words(host, 'profile_edit_rule', maxNameLength);
      else if (await save(host, wanted)) return 'CLOSED' as const;
    }
  },
);
EditPopup.example = { name: 'Ada', avatarUrl: '', iconIdx: '', faces: [] };

async function save(host: Host, wanted: { readonly name: string; readonly avatarImageCustom: string }): Promise<boolean> {
  try {
    await covered(host, (me) => me.wait(keepRecord(me, me.ask(ProfileServer.save, wanted))));
    return true;
  } catch (error) {
    if (host.ended) throw error;
    host.report(error);
    await host.show(GenericErrorPopup, troubles.savingProfileError);
    return false;
  }
}

/** All that the popup needs, or what the player reads instead. */
async function prepare(host: Host): Promise<Draft | keyof typeof troubles> {
  if (!(await fetchAssets(host, assets))) return 'loadProfileAvatarsError';
  const faces = await characters(host).catch(() => []);
  if (faces.length === 0) return 'loadProfileAvatarsError';
  try {
    const record = await host.ask(profileRecord);
    const { avatarUrl } = await modelOf(host, { ...record, avatarImageCustom: '' });
    return { name: record.name, iconIdx: record.avatarImageCustom, avatarUrl, faces };
  } catch (error) {
    if (host.ended) throw error;
    host.report(error);
    return 'editProfileError';
  }
}

export async function openProfile(host: Host, { openingMode }: { openingMode: ProfileOpeningMode }): Promise<ProfileResult> {
  if (!hasFlag(host, segments.PROFILE) || !host.place) return 'UNKNOWN';
  const draft = await covered(host, prepare);
  if (!draft) return 'UNKNOWN';
  if (typeof draft === 'string') {
    await host.show(GenericErrorPopup, troubles[draft]);
    return 'UNKNOWN';
  }
  if (openingMode === 'IF_UNNAMED' && host.get(profileRecord).value.isNamed) return 'CLOSED';
  await host.show(EditPopup, draft);
  return 'CLOSED';
}
