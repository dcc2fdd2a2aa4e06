/** What the server counts for the player: spins, wins, coins. Missions name such a count by its id. */

import type { Kept } from '../../../runtime/live.ts';
import { liveBy } from '../../../runtime/live.ts';
import { byKey, int, lenient, list, must, num, type Of, text } from '../../../runtime/record.ts';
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
  /** When the server wrote it. */
  timestamp: num,
};
export type Achievement = Of<typeof Achievement>;

export const AchievementsServer = server('stage_data:achievements_service_path', {
  /** The ids with commas between them. */
  getAchievementsInfo: post(
    'achievements',
    { achievementIds: text },
    { achievements: list(Achievement) },
    { isRepeatable: true, isForm: true, ids: 'camel' },
  ),
});
export const AchievementProgress = message('achievement-progress', Achievement);

/** Messages come in any order: what was written later counts. */
const newest = (older: readonly Achievement[], newer: readonly Achievement[]): readonly Achievement[] =>
  newer.map((one) => older.find(({ id, timestamp }) => id === one.id && timestamp >= one.timestamp) ?? one);

const known = liveBy(
  { ask: async (host, args: { achievementIds: string }) => (await host.ask(AchievementsServer.getAchievementsInfo, args)).achievements },
  {
    merge: newest,
    follow(now: { isKnown: boolean; value: readonly Achievement[]; set(value: readonly Achievement[]): void }, session) {
      session.on(AchievementProgress, (told) => {
        if (now.isKnown && now.value.some(({ id }) => id === told.id)) now.set(now.value.map((one) => (one.id === told.id ? told : one)));
      });
    },
  },
);
/** They follow the player: `host.get(achievements(['11', '12'])).watch(host, …)`. */
export const achievements = (ids: readonly string[]): Kept<readonly Achievement[]> => known({ achievementIds: ids.join(',') });
