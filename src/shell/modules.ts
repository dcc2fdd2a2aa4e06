import { hasFlag, type Module, startModule } from '../framework/feature.ts';
import type { StartStep } from '../framework/start-up.ts';
import type { Host } from '../runtime/host.ts';
import { Category, logger } from '../runtime/log.ts';
import type { Flag } from '../runtime/server/flags.ts';
import { flags } from './flags.ts';
import { tellOfMissingCode } from './trouble.ts';

const log = logger('Modules', Category.FEATURE);

const hasConditions = ({ flags, anyOf, unless }: Module) => flags.length > 0 || anyOf !== undefined || unless !== undefined;

/** The code that every player needs comes while they log in: at once what starts early, and the rest behind the first pictures. */
export async function fetchAhead(modules: readonly Module[], firstPictures: Promise<unknown>): Promise<void> {
  const needed = modules.filter((module) => !hasConditions(module) && !module.when);
  const fetch = (some: readonly Module[]) => some.forEach(({ load }) => load().catch(() => {})); // told when it starts
  fetch(needed.filter(({ early }) => early));
  await firstPictures.catch(() => {}); // told by those who wait for them
  fetch(needed.filter(({ early }) => !early));
}

/** Starts what the player's flags enable, and ends what they no longer do, all through the session. */
export class ModulesOrchestrator {
  /** Each gives its host once it runs, and nothing if it is broken or has no use. */
  readonly #started = new Map<Module, Promise<Host | undefined>>();

  constructor(
    private readonly session: Host,
    private readonly modules: readonly Module[],
  ) {}

  /** The load steps that features bring. Those of a feature that is switched off are done at once, and only one with flags waits for them. */
  get steps(): Record<string, StartStep> {
    const all = this.modules.flatMap((module) =>
      Object.entries(module.steps ?? {}).map(([name, step]): [string, StartStep] => [
        name,
        {
          ...step,
          needs: [...(hasConditions(module) ? ['GetGameFeaturesExtender'] : []), ...(step.needs ?? [])],
          run: () => this.#runStep(module, step),
        },
      ]),
    );
    return Object.fromEntries(all);
  }

  async #runStep(module: Module, { needs, run }: StartStep): Promise<void> {
    if (!this.#isOn(module)) return;
    if (needs?.includes('earlyModules')) await this.#started.get(module); // its own code, and nobody else's
    await run(this.session);
  }

  /** Those that start before the lobby shows. It waits only for the critical ones, and fails with them. */
  startEarly(): Promise<unknown> {
    const early = this.modules.filter(({ early }) => early);
    for (const module of early) if (!module.critical) this.session.start(() => this.#update(module));
    return Promise.all(early.filter(({ critical }) => critical).map((module) => this.#update(module)));
  }

  /**
   * All others, and from now on whatever is switched on. The lobby need not wait for them. It ends when those that are on now have
   * started, except those that wait until the player needs them.
   */
  startAll(): Promise<unknown> {
    const updateAll = () => this.modules.forEach((module) => this.session.start(() => this.#update(module)));
    this.session.on(this.session.get(flags).changed, updateAll);
    updateAll();
    return Promise.allSettled(this.modules.map((module) => !module.when && this.#started.get(module)));
  }

  async #update(module: Module): Promise<void> {
    if (this.#isOn(module) && !this.#started.has(module)) this.#started.set(module, this.#start(module));
    const running = await this.#started.get(module);
    if (!running || running.ended || !module.restartable || this.#isOn(module)) return;
    running.end(); // also one that was switched off while it was loading
    this.#started.delete(module);
  }

  #isOn({ flags, anyOf, unless = [] }: Module): boolean {
    const has = (flag: Flag) => hasFlag(this.session, flag);
    return flags.every(has) && (anyOf?.some(has) ?? true) && !unless.some(has);
  }

  /** One that fails harms no other. It is not tried again: in most browsers, code that has failed once fails until the game starts anew. */
  async #start(module: Module): Promise<Host | undefined> {
    try {
      return await startModule(this.session, module);
    } catch (error) {
      if (this.session.ended || module.critical) throw error;
      log.error(`Feature '${module.name}' failed to start`, error);
      tellOfMissingCode(this.session);
      return undefined;
    }
  }
}
