import type { Person, Player } from '../../../stand-in/player.ts';
import { refuse } from '../../../stand-in/refusal.ts';
import { type Clan, clans, earnedOf, enter, exit, found, isFull, isReal, newcomer } from './clans.stand-in.ts';

const description = 'We dive for pearls and coins.';

/** For stories: the player joins a clan. Where it is full, somebody leaves whose story was told long ago. */
export function joinStoryClan(player: Player, name: string): Clan {
  const clan = clans.all().find((one) => one.name === name)!;
  if (isFull(clan) && !clans.memberOf(clan, player)) exit(clan, clan.members.find(isReal) ?? clan.members.at(-1)!);
  enter(clan, player);
  return clan;
}

/** Other stories may have left no resident without a clan. Then somebody moves, and no wall tells of it. */
function friend(): Pick<Person, 'id'> {
  const one = newcomer() ?? refuse(409, 'No resident is left for the clan of a story.');
  const before = clans.of(one);
  if (before) clans.leave(before, one);
  return one;
}

/** For stories: the player leads a clan with friends in it, which waits for whoever tells the story again. */
export function leadStoryClan(player: Player, name: string, avatarId = '16'): Clan {
  if (!clans.all().some((one) => one.name === name)) {
    const founded = found({ name, avatarId, description }, friend());
    while (founded.members.length < 9) clans.join(founded, friend());
  }
  const clan = joinStoryClan(player, name);
  clans.memberOf(clan, player)!.role = 'ADMIN';
  return clan;
}

/** For stories: a member of a large clan of residents, who has earned so many points for it in this week. */
export const memberWith = (points: number) => (player: Player) => {
  const clan = joinStoryClan(player, 'Moonlight Crew');
  Object.assign(earnedOf(player), { clanId: clan.id, points, isRedeemed: false });
};
