import { clock } from '../../../runtime/clock.ts';
import { personWith, shared } from '../../../stand-in/people.ts';
import type { Person, Player } from '../../../stand-in/player.ts';
import { residentsFor } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { minutes } from '../../../stand-in/time.ts';
import { FriendsServer } from './server.ts';

/** Who has come by the player's invitation: the same ones for good. */
export const invitedBy = ({ id }: Player): readonly Readonly<Person>[] => residentsFor(9, 'friends', id);

/** When real players have last asked for their friends. */
const playing = shared('playing', () => ({ seen: [] as { readonly id: number; readonly at: number }[] }));
const mostNeighbours = 5;

/** Whoever plays on this server at the same time, as in another window, is a friend, too. */
export function neighboursOf({ id }: Player): Readonly<Person>[] {
  const others = playing().seen.filter((one) => one.id !== id && one.at > clock.now() - minutes(15));
  playing().seen = [{ id, at: clock.now() }, ...others].slice(0, 50);
  return others.slice(0, mostNeighbours).flatMap((one) => personWith(one.id) ?? []);
}

export const friendsStandIn = standIn(FriendsServer, {
  friends(player, { snIds }) {
    const onNetwork = snIds.flatMap((snId) => personWith(Number(snId)) ?? []).filter(({ id }) => id !== player.id);
    const all = new Map([...neighboursOf(player), ...invitedBy(player), ...onNetwork].map((person) => [person.id, person]));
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
