import { personWith } from '../../../stand-in/people.ts';
import type { Person, Player } from '../../../stand-in/player.ts';
import { residentsFor } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { FriendsServer } from './server.ts';

/** Who has come by the player's invitation: the same ones for good. */
export const invitedBy = ({ id }: Player): readonly Readonly<Person>[] => residentsFor(9, 'friends', id);

export const friendsStandIn = standIn(FriendsServer, {
  friends(player, { snIds }) {
    const onNetwork = snIds.flatMap((snId) => personWith(Number(snId)) ?? []).filter(({ id }) => id !== player.id);
    const all = new Map([...invitedBy(player), ...onNetwork].map((person) => [person.id, person]));
    return {
      friends: [...all.values()].map(({ id, name, avatar, level }) => ({
        userId: id,
        snId: onNetwork.some((one) => one.id === id) ? String(id) : '',
        name,
        avatarUrl: avatar,
        level,
      })),
    };
  },
});
