/** What the server counts for the player: spins, wins, coins. Missions name such a count by its id. */

import type { Host } from '../../../runtime/host.ts';
import { type Kept, type Live, liveBy } from '../../../runtime/live.ts';
import { byKey, int, lenient, list, maybe, must, num, type Of, reader, text } from '../../../runtime/record.ts';
import { message, post, server } from '../../../runtime/server.ts';

const Achievement = {
  id: must(text),
  uniqueId: text,
  /** What it counts, for `challengeDescription`; `description` is the operators' own text. */
  type: text,
  description: text,
  progress: num,
  /** How often something has counted, or could have: spins that won nothing, too. */
  eventsCount: int,
  target: num,
  /** Such as `spinsLimit`. */
  conditions: lenient(byKey(num)),
  /** When the server wrote it; not every server tells. */
  timestamp: maybe(num),
};
export type Achievement = Of<typeof Achievement>;

const readAnswer = reader({ achievements: list(Achievement) });
/** Some servers send the list alone. */
const Answer: typeof readAnswer = (raw, at) => readAnswer(Array.isArray(raw) ? { achievements: raw } : raw, at);

export const AchievementsServer = server('stage_data:achievements_service_path', {
  /** The ids with commas between them. */
  getAchievementsInfo: post('achievements', { achievementIds: text }, Answer, { isRepeatable: true, isForm: true, ids: 'camel' }),
});
/** How far one is now. What doesn't change may be missing. */
const Progress = {
  id: must(text),
  progress: maybe(num),
  eventsCount: maybe(int),
  target: maybe(num),
  conditions: lenient(byKey(num)),
  timestamp: maybe(num),
};
export const AchievementProgress = message('achievement-progress', Progress);

const withNews = (one: Achievement, told: Of<typeof Progress>): Achievement => ({
  ...one,
  progress: told.progress ?? one.progress,
  eventsCount: told.eventsCount ?? one.eventsCount,
  target: told.target ?? one.target,
  conditions: told.conditions ?? one.conditions,
  timestamp: told.timestamp,
});

/** Messages come in any order: what was written later counts. Without a time, that is what has come later. */
const isOutdated = ({ timestamp: written = Infinity }: Achievement, { timestamp: last = -Infinity }: Achievement) => written <= last;
const newest = (older: readonly Achievement[], newer: readonly Achievement[]): readonly Achievement[] =>
  newer.map((one) => older.find((last) => last.id === one.id && isOutdated(one, last)) ?? one);

const known = liveBy(
  { ask: async (host, args: { achievementIds: string }) => (await host.ask(AchievementsServer.getAchievementsInfo, args)).achievements },
  {
    movedBySpins: true,
    merge: newest,
    follow: (now: Live<readonly Achievement[]>, session) =>
      void session.on(AchievementProgress, (told) =>
        now.change((all) =>
          all.some(({ id }) => id === told.id) ? all.map((one) => (one.id === told.id ? withNews(one, told) : one)) : undefined,
        ),
      ),
  },
);
export const achievements = (ids: readonly string[]): Kept<readonly Achievement[]> => known({ achievementIds: ids.join(',') });

/** Shows them now and whenever they change. */
export function followAchievements(host: Host, ids: readonly string[], see: (known: readonly Achievement[]) => void): void {
  host.get(achievements(ids)).watch(host, see);
}
