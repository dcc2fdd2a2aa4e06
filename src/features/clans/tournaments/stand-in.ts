import { operators, text } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { clans, no } from '../clans/clans.stand-in.ts';
import { ClansTournamentsServer } from './server.ts';
import { collectPrize, tournamentsOf } from './tournaments.stand-in.ts';

operators({ assets: { clan_tournament_news: [text('message', 'clan_tournament_news')] } });

const all = (player: Player, clanId: string) =>
  tournamentsOf(player, clans.find(clanId) ?? no('CLAN_IS_GONE', 'There is no such clan any more.'));

export const clansTournamentsStandIn = standIn(ClansTournamentsServer, {
  info: (player, { clanId }) => all(player, clanId),
  shortInfo: (player, { clanId }) =>
    all(player, clanId).map(({ participants, ...one }) => ({
      ...one,
      rank: participants.find((clan) => clan.clanId === clanId)?.rank ?? 0,
    })),
  collectRewards: (player, { groupId }) => (collectPrize(player, groupId), {}),
});
