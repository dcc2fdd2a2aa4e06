import type { Player } from '../../../stand-in/player.ts';
import { type Clan, clans, earnedOf, enter, exit, found, isFull } from './clans.stand-in.ts';

const description = 'We dive for pearls and come up with coins.';

/** For stories: the player leads a clan with friends in it, which waits for whoever tells the story again. */
export function leadStoryClan(player: Player, name: string, avatarId = '16'): Clan {
  const clan = clans.all().find((one) => one.name === name) ?? found({ name, avatarId, description }, ...clans.newcomers(9), player);
  enter(clan, player);
  clans.memberOf(clan, player)!.role = 'ADMIN';
  return clan;
}

/** For stories: a member of a large clan of residents, who has earned so many points for it in this week. */
export const memberWith = (points: number) => (player: Player) => {
  const clan = clans.all().find(({ name }) => name === 'Moonlight Crew')!;
  if (isFull(clan)) exit(clan, clan.members.at(-1)!); // somebody from an earlier story
  enter(clan, player);
  Object.assign(earnedOf(player), { clanId: clan.id, points, isRedeemed: false });
};
