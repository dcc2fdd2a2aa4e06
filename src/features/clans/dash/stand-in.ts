import { range } from '../../../runtime/numbers.ts';
import { operators, picture, text } from '../../../stand-in/operators.ts';
import type { Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Clan, clans, no } from '../clans/clans.stand-in.ts';
import { barFor, leaderboardFor, maxRankId, missionsFor, rankFor } from './dash.stand-in.ts';
import { ClanDashServer } from './server.ts';

const mission = (name: string, icon: string) => [
  text('mission_card_header_description', `clan_dash_mission_${name}`),
  picture('icon', `Clans/ClanDash/${icon}`),
];
const ranks = range(maxRankId + 1);

operators({
  on: ['ClanDashBonusMission', 'ClanRank', 'clanButtonNewBadge'],
  settings: {
    CLAN_GO: { tabTooltipProgressPercent: 60, tabBonusMissionTooltipProgressPercent: 30, triggerArenaOnMilestonesReached: [3, 6] },
  },
  assets: {
    clan_dash_spins: mission('spins', 'spins'),
    clan_dash_wins: mission('wins', 'wins'),
    clan_dash_bigWins: mission('bigWins', 'bigWins'),
    clan_dash_freeSpins: mission('freeSpins', 'freeSpins'),
    clan_dash_levels: mission('levels', 'levels'),
    clan_dash_texts: [],
    clan_rank: ranks.flatMap((id) => [
      picture(`clan_rank_small_icon_${id}`, `Clans/Ranks/ship${id}`),
      picture(`clan_rank_big_icon_${id}`, `Clans/Ranks/ship${id}`),
      picture(`clan_rank_background_${id}`, `Clans/Ranks/sea${id}`),
      picture(`clan_rank_benefits_${id}`, `Clans/Ranks/benefits${id}`),
      picture(`clan_rank_name_${id}`, `Clans/Ranks/name${id}`),
      picture(`clan_rank_banner_icon_${id}`, `Clans/Ranks/ship${id}`),
    ]),
    clan_rank_info_page: ranks.map((id) => picture(`info_page_${id}`, `Clans/Ranks/page${id}`)),
  },
});

const clanWith = (clanId: string): Clan => clans.find(clanId) ?? no('CLAN_IS_GONE', 'There is no such clan any more.');
/** Only members see what is theirs. */
const ownClan = (player: Player, clanId: string): Clan =>
  clans.memberOf(clanWith(clanId), player) ? clanWith(clanId) : no('NOT_IN_CLAN', 'The player is not in this clan.');

export const clanDashStandIn = standIn(ClanDashServer, {
  missions: (player, { clanId }) => (ownClan(player, clanId), missionsFor(player)),
  bar: (player, { clanId }) => barFor(player, ownClan(player, clanId)),
  rank: (_, { clanId }) => rankFor(clanWith(clanId)),
  leaderboard: (player, { clanId }) => leaderboardFor(player, clanWith(clanId)),
});
