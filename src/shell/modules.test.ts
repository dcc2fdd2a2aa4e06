import { afterEach, expect, test, vi } from 'vitest';
import { feature, IFeatureProvider, type Module } from '../framework/feature.ts';
import { GameServer, startGame } from '../framework/testkit.ts';
import type { Host } from '../runtime/host.ts';
import { provide } from '../runtime/inject.ts';
import { segments } from '../runtime/server/flags.ts';
import { flags } from './flags.ts';
import { ModulesOrchestrator } from './modules.ts';

afterEach(() => void vi.restoreAllMocks());

/** What was loaded and what runs, after each change of the player's flags. */
async function play(...profiles: (readonly (string | number)[])[]) {
  const loaded: string[] = [];
  const running = new Set<string>();
  const module = (name: string, rest: Partial<Module> = {}): Module => ({
    name,
    flags: [name as 'Quest'],
    load: async () => {
      loaded.push(name);
      const run = (host: Host) => {
        running.add(name);
        host.own(() => void running.delete(name));
      };
      return { default: feature({ always: [run] }) };
    },
    ...rest,
  });
  const modules = [
    module('open', { flags: [] }),
    module('jar', { restartable: true }),
    module('quest'),
    module('pair', { flags: ['quest' as 'Quest', segments.CLANS] }),
    module('broken', { flags: [], load: () => Promise.reject(new Error('no such file')) }),
    { name: 'nameless', load: () => Promise.reject(new Error('is never asked')) },
  ];
  const { session } = await startGame([], new GameServer());
  session.scope.add(provide(IFeatureProvider, (scope) => scope.get(flags)));
  const orchestrator = new ModulesOrchestrator(session, modules);
  const story: string[] = [];
  for (const [i, profile] of profiles.entries()) {
    const [segmentIds, featureIds] = [profile.filter((id) => typeof id === 'number'), profile.filter((id) => typeof id === 'string')];
    session.get(flags).set({ segmentIds, featureIds });
    if (i === 0) orchestrator.startAll();
    await new Promise((done) => setTimeout(done, 20));
    story.push([...running].sort().join(' '));
  }
  session.end();
  return { story, loaded, left: running.size };
}

test('features follow the flags of the player, and one that is broken harms no other', async () => {
  const complaints = vi.spyOn(console, 'error').mockReturnValue();
  const { story, loaded, left } = await play([], ['jar', 'quest'], [segments.CLANS, 'quest'], ['jar']);
  expect(story).toEqual(['open', 'jar open quest', 'open pair quest', 'jar open pair quest']);
  expect([loaded, left]).toEqual([['open', 'jar', 'quest', 'pair', 'jar'], 0]);
  expect(complaints).toHaveBeenCalled();
});
