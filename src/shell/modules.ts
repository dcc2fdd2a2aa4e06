import { IFeatureProvider, type Module, startModule } from '../framework/feature.ts';
import type { StartStep } from '../framework/start-up.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { flags } from './flags.ts';
import { tellOfMissingCode } from './trouble.ts';

const log = logger('Modules', Category.FEATURE);

const patience = 15_000; // ms that the lobby waits for early features without which it can open

/** What every player needs before the lobby comes while they log in. */
export function fetchAhead(modules: readonly Module[]): void {
  for (const { early, flags, when, load } of modules) if (early && flags.length === 0 && !when) load().catch(() => {}); // told when it starts
}

/** Starts what the player's flags enable, and ends what they no longer do, all through the session. */
export class ModulesOrchestrator {
  /** Those that run, and without a host those that are on their way or broken. */
  readonly #started = new Map<Module, Host | undefined>();

  constructor(
    private readonly session: Host,
    private readonly modules: readonly Module[],
  ) {}

  /** The load steps that features bring. Those of a feature that is switched off are done at once. */
  get steps(): Record<string, StartStep> {
    const all = this.modules.flatMap((module) =>
      Object.entries(module.steps ?? {}).map(([name, step]): [string, StartStep] => [
        name,
        { ...step, needs: ['flags', ...(step.needs ?? [])], run: (session) => this.#isOn(module) && step.run(session) },
      ]),
    );
    return Object.fromEntries(all);
  }

  /** Those that must run before the lobby shows. It fails with a critical one; the others it waits for, but not for ever. */
  startEarly(): Promise<unknown> {
    const starts = this.modules
      .filter(({ early }) => early)
      .map((module) => (module.critical ? this.#update(module) : Promise.race([this.#update(module), this.session.delay(patience)])));
    return Promise.all(starts);
  }

  /** All others, and from now on whatever is switched on. The lobby need not wait for them. */
  startAll(): void {
    const updateAll = () => this.modules.forEach((module) => this.session.start(() => this.#update(module)));
    this.session.on(this.session.get(flags).changed, updateAll);
    updateAll();
  }

  async #update(module: Module): Promise<void> {
    if (this.#isOn(module) && !this.#started.has(module)) await this.#start(module);
    if (!this.#isOn(module)) this.#end(module); // also one that was switched off while it was loading
  }

  #isOn({ flags }: Module): boolean {
    const player = this.session.get(IFeatureProvider);
    return flags.every((flag) => (typeof flag === 'number' ? player.isSegmentIdEnabled(flag) : player.isFeatureIdEnabled(flag)));
  }

  /** One that fails harms no other. It is not tried again, since code that has failed once fails until the game starts anew. */
  async #start(module: Module): Promise<void> {
    this.#started.set(module, undefined);
    try {
      this.#started.set(module, await startModule(this.session, module));
    } catch (error) {
      if (this.session.ended || module.critical) throw error;
      log.error(`Feature '${module.name}' failed to start`, error);
      tellOfMissingCode(this.session);
    }
  }

  #end(module: Module): void {
    const running = this.#started.get(module);
    if (!running || !module.restartable) return;
    running.end();
    this.#started.delete(module);
  }
}
