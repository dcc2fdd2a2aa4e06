import type { Module } from '../framework/feature.ts';
import { ViewContext } from '../framework/place.ts';
import { Screen } from '../framework/screen.ts';
import { startUp } from '../framework/start-up.ts';
import { logIn } from '../net/api.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { flagsOfSession, loadFlags } from './flags.ts';
import { ModulesOrchestrator } from './modules.ts';
import { Whereabouts, whereabouts } from './whereabouts.ts';

const log = logger('Root', Category.APPLICATION);

/** What stands above the shell, and is handed in where the game is put together. */
export interface Parts {
  /** Runs the lobby until the player has chosen a machine. */
  lobby(host: Host): Promise<number>;
  /** Runs a machine until the player leaves it: for another machine, or for the lobby. */
  machine(host: Host, machine: number): Promise<number | undefined>;
  readonly modules: readonly Module[];
}

/**
 *   log in ──▶ load ──▶ lobby ◀──▶ machine
 *      ▲                  │           │
 *      └──── logout, lost session ────┘
 */
export async function play(app: Host, parts: Parts): Promise<never> {
  for (;;) {
    const session = await logIn(app, [flagsOfSession, whereabouts]);
    try {
      await load(session, parts.modules);
      await visit(session, parts);
    } catch (error) {
      if (!session.ended) throw error;
    } finally {
      session.end();
    }
  }
}

async function load(session: Host, modules: readonly Module[]): Promise<void> {
  const orchestrator = new ModulesOrchestrator(session, modules);
  await startUp(session, {
    flags: { run: loadFlags },
    earlyModules: { needs: ['flags'], run: () => orchestrator.startEarly() },
    modules: { needs: ['earlyModules'], run: () => orchestrator.startAll() },
  });
}

/** The lobby and one machine at a time, each in a host of its own. */
async function visit(session: Host, { lobby, machine }: Parts): Promise<void> {
  const places = session.get(Whereabouts);
  const { main } = session.get(Screen);
  const enter = async <R>(state: 'LOBBY' | 'GAME', stay: (host: Host) => Promise<R>): Promise<R> => {
    const place = new ViewContext(main.view);
    const host = session.at(place).open(state);
    host.own(place);
    places.enter(state, host);
    log.info(`Scope started. Tag:${state}. ParentTag:${session.scope.tag}`);
    try {
      return await host.wait(stay(host));
    } finally {
      host.end();
    }
  };
  for (let next: number | undefined; ;) {
    const chosen: number = next ?? (await enter('LOBBY', lobby));
    next = await enter('GAME', (host) => machine(host, chosen));
  }
}
