/*
 * Plays the profile server for tests and stories. What a player has chosen is kept per player, and
 * each route changes that state and then answers with a fresh record from `recordOf`. The pictures
 * and their names are offered as assets when the module loads.
 */
import { range } from '../../../runtime/numbers.ts';
import { avatarOf, avatars, nameOf } from '../../../stand-in/names-and-avatars.ts';
import { operators } from '../../../stand-in/operators.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { AVATARS } from './avatars.ts';
import { isValidName, tidied } from './name.ts';
import { ProfileServer } from './server.ts';

/**
 * An empty `avatar` means that the player has chosen none.
 */
const chosenBy = keeps('profile', () => ({ isNamed: false, avatar: '' }));
const faces = range(avatars);

// Each face gives two entries: index 3 gives `3` with its picture and `name_3` with the first word
// of its name.
operators({
  assets: {
    [AVATARS]: faces.flatMap((index) => [
      { name: String(index), kind: 'TEXT', data: avatarOf(index) } as const,
      { name: `name_${index}`, kind: 'TEXT', data: nameOf(index).split(' ')[0] } as const,
    ]),
  },
});

/**
 * The photo comes from the player's id and not from the choice, so it stays the same whatever is
 * chosen.
 */
const recordOf = (player: Player) => {
  const { isNamed, avatar } = chosenBy(player);
  return { name: player.name, isNamed, avatarImageCustom: avatar, photoUrl: avatarOf(player.id) };
};

/**
 * The index is checked before anything is written. An empty one takes the choice back, and the
 * player's picture is again the one that belongs to their id.
 */
function choosePicture(player: Player, index: string): void {
  if (index !== '' && !faces.includes(Number(index))) refuse(400, `There is no avatar "${index}".`);
  chosenBy(player).avatar = index;
  player.avatar = avatarOf(index === '' ? player.id : Number(index));
}

export const profileStandIn = standIn(ProfileServer, {
  info: recordOf,
  save(player, { name, avatarImageCustom }) {
    const wanted = tidied(name);
    // The name that the player already has is let through even if it breaks the rule, so they can
    // still change only the picture.
    if (!isValidName(wanted) && wanted !== player.name) refuse(400, 'This name has letters that names may not have.');
    choosePicture(player, avatarImageCustom);
    // Has to run before the name is overwritten, since it compares with the old one. Once true,
    // `isNamed` stays true.
    Object.assign(chosenBy(player), { isNamed: chosenBy(player).isNamed || wanted !== player.name });
    player.name = wanted;
    return recordOf(player);
  },
  setCharacter(player, { avatarImageCustom }) {
    choosePicture(player, avatarImageCustom);
    return recordOf(player);
  },
});
