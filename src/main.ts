import { openGame } from './engine/game/open-game.ts';
import type { Module } from './framework/feature.ts';
import { openScreen } from './framework/screen.ts';
import { TextResources } from './framework/texts.ts';
import { lobby } from './lobby/lobby.ts';
import { machineScreen } from './machine/open.ts';
import { loadMachine } from './machines/registry.ts';
import { reportCrashes } from './runtime/analytics/crashes.ts';
import { ClientMonitoringTarget } from './runtime/analytics/monitoring.ts';
import { Bus, IEventBusService } from './runtime/bus.ts';
import { Host } from './runtime/host.ts';
import { provide, type Registration, Scope } from './runtime/inject.ts';
import { LogManager } from './runtime/log.ts';
import { setupTargets } from './runtime/log-targets.ts';
import { loadConfig } from './runtime/server/config.ts';
import { IAppSettingsProvider, IDynamicConfig, settingsIn } from './runtime/settings.ts';
import { ClassesMap } from './runtime/types.ts';
import { play } from './shell/play.ts';
import { loadTexts } from './texts.ts';

/** Every feature tells in its `module.ts` when it starts and where the rest of it is. */
const modules = Object.values(
  import.meta.glob<Record<string, Module>>(
    ['./lobby/module.ts', './features/*/module.ts', './minigames/*/module.ts', './offers/*/module.ts'],
    {
      eager: true,
    },
  ),
).flatMap((file) => Object.values(file));

/** Puts the game together and plays it. Here alone everything meets. `own` is what only this edition has. */
export async function main(canvas: HTMLCanvasElement, configAddress: string, own: readonly Registration[] = []): Promise<never> {
  setupTargets(LogManager.DEFAULT, { logs: import.meta.env.DEV });
  const monitoring = new ClientMonitoringTarget();
  LogManager.DEFAULT.addTarget('WARN', 'FATAL', monitoring);
  reportCrashes(window);
  ClassesMap.callPostponed();
  const [game, config, texts] = await Promise.all([openGame(canvas), loadConfig(configAddress, { tags: ['JS', 'EN'] }), loadTexts('en')]);
  if (import.meta.env.MODE !== 'production') (await import('./shell/automation/automation.ts')).expose(game, canvas);
  const app = new Host(new Scope('root')).open('App', [
    provide(IDynamicConfig, () => config),
    provide(IAppSettingsProvider, () => settingsIn(localStorage)),
    provide(IEventBusService, () => new Bus()),
    provide(ClientMonitoringTarget, () => monitoring),
    ...own,
  ]);
  return play(openScreen(app, game, new TextResources(texts)), {
    modules,
    lobby,
    machine: async (host, id) => machineScreen(host, await host.wait(loadMachine(id))),
  });
}
