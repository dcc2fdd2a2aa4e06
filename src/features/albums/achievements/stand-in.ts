import { clock } from '../../../runtime/clock.ts';
import { tell } from '../../../stand-in/people.ts';
import { keeps, type Player } from '../../../stand-in/player.ts';
import { standIn } from '../../../stand-in/stand-in.ts';
import { type Achievement, AchievementProgress, AchievementsServer } from './api.ts';

type Counted = Omit<Achievement, 'timestamp'>;
const sources: ((player: Player) => readonly Counted[])[] = [];

/** What a feature counts: `achieves((player) => dashOf(player).missions.map(achievementOf))`. */
export const achieves = (source: (player: Player) => readonly Counted[]): void => void sources.push(source);

/** Each is written later than the last one, even within a millisecond. */
const writtenOf = keeps('achievements', () => ({ at: 0 }));
function stamped(player: Player, achievement: Counted): Achievement {
  const written = writtenOf(player);
  written.at = Math.max(clock.now(), written.at + 1);
  return { ...achievement, timestamp: written.at };
}

export const tellAchievement = (player: Player, achievement: Counted): void =>
  tell(player, AchievementProgress, stamped(player, achievement));

export const achievementsStandIn = standIn(AchievementsServer, {
  getAchievementsInfo(player, { achievementIds }) {
    const ids = achievementIds.split(',');
    const all = sources.flatMap((source) => source(player)).filter(({ id }) => ids.includes(id));
    return { achievements: all.map((one) => stamped(player, one)) };
  },
});
