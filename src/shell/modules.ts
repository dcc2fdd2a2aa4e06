import { IFeatureProvider, type Module, startModule } from '../framework/feature.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import { flags } from './flags.ts';
import { registry } from './registry.ts';

const log = logger('Modules', Category.FEATURE);

const patience = 15_000; // ms

/** Starts what the player's flags enable, and ends what they no longer do, all through the session. */
export class ModulesOrchestrator {
  readonly #started = new Map<Module, Host | undefined>();

  constructor(
    private readonly session: Host,
    private readonly modules: readonly Module[],
  ) {}

  /** Those that must run before the lobby shows. It waits for them, but not for ever. */
  startEarly(): Promise<unknown> {
    const started = this.#update(this.modules.filter((module) => module.early));
    return Promise.race([started, this.session.delay(patience)]);
  }

  /** All others, and from now on whatever is switched on. The lobby need not wait for them. */
  startAll(): void {
    this.session.on(this.session.get(flags).changed, () => this.#update(this.modules));
    void this.#update(this.modules);
  }

  #update(modules: readonly Module[]): Promise<unknown> {
    return Promise.all(modules.map((module) => (this.#isOn(module) ? this.#start(module) : this.#end(module))));
  }

  #isOn({ name, flags = registry[name] }: Module): boolean {
    if (!flags) {
      log.error(`The module ${name} has no flags, neither of its own nor in the registry, so it never starts.`);
      return false;
    }
    const player = this.session.get(IFeatureProvider);
    return flags.every((flag) => (typeof flag === 'number' ? player.isSegmentIdEnabled(flag) : player.isFeatureIdEnabled(flag)));
  }

  /** One that fails harms no other; it is tried again when the flags change. */
  async #start(module: Module): Promise<void> {
    if (this.#started.has(module)) return;
    this.#started.set(module, undefined);
    try {
      this.#started.set(module, await startModule(this.session, module));
      if (!this.#isOn(module)) this.#end(module); // switched off while it was loading
    } catch (error) {
      this.#started.delete(module);
      if (!this.session.ended) log.error(`The feature ${module.name} could not start`, error);
    }
  }

  #end(module: Module): void {
    const running = this.#started.get(module);
    if (!running || !module.restartable) return;
    running.end();
    this.#started.delete(module);
  }
}
