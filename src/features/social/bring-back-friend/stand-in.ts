/** The server's side: who has been away, who has come back by whose link, and that each of them is paid once. */

import { dormantOf } from '../../../offers/dormants/stand-in.ts';
import { clock } from '../../../runtime/clock.ts';
import { clamp } from '../../../runtime/numbers.ts';
import { type Goal, goal, isReached, pursues } from '../../../stand-in/goals.ts';
import { coinsAndGems, grant, type Item } from '../../../stand-in/inventory.ts';
import { personWith, playerWith } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { residentsFor, seeded } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { hours, minutes } from '../../../stand-in/time.ts';
import { BringBackFriendServer } from './server.ts';

const target = 100;
const prizeFor = (player: Pick<Player, 'level'>): Item[] => coinsAndGems(player, 120, 20);

export const returnOf = keeps('brought back', () => ({
  /** Who has brought the player back; 0 for nobody. */
  by: 0,
  spins: goal({ counts: 'spins', target }) as Goal,
  /** Players who have come back by this player's link. */
  brought: [] as number[],
  /** Since then their friends in town may hear of them. */
  invitesSince: 0,
  /** What has been paid, by the friend for whom. */
  paid: {} as Record<string, readonly Item[]>,
}));
const isPlaying = (player: Player) => returnOf.peek(player).by !== 0;
pursues(returnOf, (player, back) => (isPlaying(player) ? [back(player).spins] : []));

const codeOf = ({ id }: Pick<Player, 'id'>) => `back-${id.toString(36)}`;
const inviterBy = (code: string) => playerWith(parseInt(/^back-([0-9a-z]+)$/.exec(code)?.[1] ?? '', 36) || -1);

/** Only who has been away for long comes back, and only once. */
function accept(player: Player, inviteCode: string): void {
  const inviter = inviterBy(inviteCode);
  const own = returnOf(player);
  if (!inviter || inviter.id === player.id) refuse(404, 'Nobody has such an invitation.');
  if (own.by === inviter.id) return;
  if (own.by !== 0 || clock.now() >= dormantOf(player).endsAt) refuse(409, 'The player has not been away.');
  own.by = inviter.id;
  returnOf(inviter).brought.push(player.id);
}

/** Some friends in town have stopped playing too, and come back by themselves once they have been asked. */
const townFriends = (player: Player) =>
  residentsFor(5, 'have stopped playing', player.id).map(({ id }) => {
    const chance = seeded('comes back', player.id, id);
    const daysAway = 15 + chance.next(60);
    const at = returnOf(player).invitesSince + (chance.chance(0.7) ? minutes(3 + 40 * chance.nextDouble()) : Infinity);
    return { id, daysAway, progress: Math.floor(target * clamp((clock.now() - at) / hours(1), 0, 1)), isBack: clock.now() >= at };
  });

function friendsOf(player: Player) {
  const own = returnOf(player);
  own.invitesSince ||= clock.now();
  const players = own.brought.flatMap((id) => {
    const friend = playerWith(id);
    return friend ? { id, daysAway: 0, progress: returnOf(friend).spins.progress, isBack: true } : [];
  });
  return [...players, ...townFriends(player)].map(({ id, daysAway, progress, isBack }) => {
    const person = personWith(id);
    const state = String(id) in own.paid ? 'COLLECTED' : progress >= target ? 'READY' : isBack ? 'BACK' : 'AWAY';
    return {
      userId: String(id),
      name: person?.name ?? '',
      avatarUrl: person?.avatar ?? '',
      daysAway,
      state,
      progress,
      goal: target,
    } as const;
  });
}

/** Asked again, as after a lost answer, it tells what was paid, and pays nothing. */
function collect(player: Player, userId: string): readonly Item[] {
  const { paid, spins, by } = returnOf(player);
  if (paid[userId]) return paid[userId];
  const isDue =
    userId === '' ? by !== 0 && isReached(spins) : friendsOf(player).some((one) => one.userId === userId && one.state === 'READY');
  if (!isDue) refuse(409, 'There is nothing to collect.');
  return (paid[userId] = grant(player, prizeFor(player)));
}

export const bringBackFriendStandIn = standIn(BringBackFriendServer, {
  status: (player) => ({ status: isPlaying(player) && !returnOf(player).paid[''] ? 'Invitee' : 'Inviter' }),
  progress(player) {
    const { by, spins } = returnOf(player);
    return by ? { progress: spins.progress, goal: spins.target, possibleRewards: prizeFor(player) } : undefined;
  },
  inviterInfo(player) {
    const person = personWith(returnOf(player).by);
    return { userId: String(person?.id ?? ''), name: person?.name ?? '', avatarUrl: person?.avatar ?? '' };
  },
  invitation: (player) => ({ inviteCode: codeOf(player), friends: friendsOf(player), rewards: prizeFor(player) }),
  accept: (player, { inviteCode }) => (accept(player, inviteCode), {}),
  collect: (player, { userId }) => ({ rewards: collect(player, userId) }),
});
