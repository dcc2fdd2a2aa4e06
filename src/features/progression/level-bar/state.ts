import { afterReels } from '../../../machine/api.ts';
import type { Ask, Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { mapped } from '../../../runtime/observable.ts';
import { watchLevel } from '../../../runtime/wallet.ts';
import { LevelBar, type LevelBarBoosters } from './api.ts';
import { type LevelBarInfo, noInfo, readInfo } from './model.ts';
import { LevelBarServer, MissionChanged } from './server.ts';

const loadInfo: Ask<{}, LevelBarInfo> = { ask: async (host) => readInfo((await host.ask(LevelBarServer.info)).info) };

export const levelBar = live(loadInfo, {
  movedBySpins: true, // the mission of the level
  // Whoever needs a bar that made no sense asks for it anew.
  freshUntil: ({ isValid, boosters }) => (isValid ? (boosters.coins?.endsAt ?? Infinity) : 0),
  isNone: ({ isValid }) => !isValid,
  merge: (older, newer) => (newer.isValid ? newer : older),
  follow(now, session) {
    session.on(MissionChanged, ({ level, ...progress }) => {
      const moved = (one: LevelBarInfo['levels'][number]) =>
        one.level === level && one.mission ? { ...one, mission: { ...one.mission, ...progress } } : one;
      now.change((known) => ({ ...known, levels: known.levels.map(moved) }));
    });
  },
});
/** What screens show. */
export const shownLevelBar = afterReels(levelBar, noInfo);

export const levelBarBoosters = async (host: Host): Promise<LevelBarBoosters> => (await host.ask(levelBar)).boosters;

/** Every new level moves the bar on. Other features hear when the boosters change. */
export function followLevels(host: Host): void {
  const now = host.get(levelBar);
  watchLevel(host, () => host.start(() => now.refresh()));
  mapped(now, ({ boosters }) => boosters.coins?.endsAt).watch(host, () => host.publish(LevelBar.boostersUpdated));
}
