import { hears, Spun } from '../../../stand-in/events.ts';
import { leaderboard } from '../../../stand-in/leaderboard.ts';
import { residentsFor } from '../../../stand-in/residents.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { LeaderboardServer } from './server.ts';

/** Who has won the most this week. */
export const winners = leaderboard('leaders', { days: 7, residents: 40, topScore: 80_000_000 });
hears(Spun, (player, { win }) => void (win > 0 && winners.add(player, win)));

const shown = 100;

export const leaderboardStandIn = standIn(LeaderboardServer, {
  leadersInfo(player) {
    winners.add(player, 0);
    const friends = new Set(residentsFor(40, 'friends', player.id).map(({ id }) => id));
    const standings = winners.standings().filter(({ id, rank }) => rank <= shown || id === player.id);
    return {
      leaders: standings.map(({ id, name, avatar, level, score }) => ({
        userId: String(id),
        name,
        avatar,
        level,
        score,
        isFriend: friends.has(id),
      })),
    };
  },
});
