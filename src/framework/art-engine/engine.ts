import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { Category, logger } from '../../runtime/log.ts';
import { anything, byKey } from '../../runtime/record.ts';
import { message } from '../../runtime/server.ts';
import { actions } from './actions.ts';
import { numberOf, type Variables, withVariables } from './expression.ts';
import { type ArtMachine, machineActions } from './machine-actions.ts';
import { allOf, inTurn, type Pending } from './pending.ts';
import { ArtResources } from './resources.ts';
import { type Action, type Animation, checkScript, type Script, ScriptError, type Trigger } from './script.ts';
import { getCondition, getValue, modifyName } from './templates.ts';

const log = logger('ArtEngine', Category.MACHINE);

const kinds: Readonly<Record<string, (exec: Exec) => unknown>> = { ...actions, ...machineActions };
/** The fields of actions that name a node. */
const addresses = ['resId', 'holderId', 'holder', 'target'];

/** Works out variables that would be tedious in a script. */
export type ArtBuilder = (variables: Variables) => Readonly<Record<string, unknown>>;

export interface ArtEngineOptions {
  /** Where the scenes of its scripts lie. */
  readonly folder: string;
  /** Nodes that need no resource record, such as "MachineRootScene". */
  readonly nodes?: Readonly<Record<string, SceneNode>>;
  /** What scripts read beside their own variables, such as `CURRENT`, `PREVIOUS` and `INITIAL`. */
  readonly data?: Variables;
  readonly builders?: Readonly<Record<string, ArtBuilder>>;
  readonly machine?: ArtMachine;
}

/** What an animation shares with those that it runs. */
export interface AnimationContext {
  readonly variables: Variables;
  /** All waits for a click in the tree of animations belong to this, which `clearAllOnClick` replaces. */
  readonly clicks: { host: Host };
}

/** Plays scripts, until its host ends. An action that fails is reported with its place, and the script goes on. */
export class ArtEngine {
  /** Saved by scripts; they keep their values from trigger to trigger. */
  readonly saved = new Map<string, unknown>();
  readonly resources: ArtResources;
  /** Modes and presenters that are open, by their names. */
  readonly open = new Map<string, Host>();
  readonly #constants = new Map<string, unknown>();
  readonly #triggers: Trigger[] = [];
  readonly #animations = new Map<string, Animation>();

  constructor(
    readonly host: Host,
    readonly options: ArtEngineOptions,
  ) {
    this.resources = new ArtResources(host, options.folder, options.nodes ?? {});
  }

  /** Several scripts share their names. An animation replaces an earlier one with its id. */
  addArtEngineConfig(script: Script): void {
    checkScript(script, Object.keys(kinds));
    for (const [name, value] of Object.entries(script.const ?? {})) this.#constants.set(name, value);
    for (const { resId, path } of script.res ?? []) this.resources.paths.set(resId, path);
    for (const animation of script.anims) this.#animations.set(animation.animId, animation);
    this.#triggers.push(...script.triggers);
    for (const { messageType, featureId } of script.messages ?? [])
      this.host.on(message(messageType, byKey(anything), 'UNHEARD'), (payload) =>
        this.#play(
          this.#triggers.filter((one) => one.featureId === featureId),
          payload,
        ),
      );
  }

  /** Ends when the animations of that trigger have ended, as far as they say `isWait`. */
  raise(trigger: string, payload: Readonly<Record<string, unknown>> = {}): Promise<void> {
    return this.#play(
      this.#triggers.filter((one) => one.trigger === trigger),
      payload,
    );
  }

  run(animId: string, context: AnimationContext): Pending {
    const animation = this.#animations.get(animId);
    if (!animation) throw new Error(`There is no animation "${animId}", only ${[...this.#animations.keys()].join(', ')}.`);
    if (animation.cond && !getCondition(animation.cond, context.variables)) return undefined;
    return this.together(animation.actionList, context, animId);
  }

  /** Starts them in their order, each when its scenes are there, and ends when all have ended. */
  together(list: readonly Action[], context: AnimationContext, place: string): Pending {
    const running: Pending[] = [];
    const starting = inTurn(this.host, list, (action, i) => {
      const { loading, ended } = this.#start(new Exec(this, action, context, `${place}[${i}]`));
      running.push(ended);
      return loading;
    });
    return starting ? starting.then(() => allOf(this.host, running)) : allOf(this.host, running);
  }

  inOrder(list: readonly Action[], context: AnimationContext, place: string): Pending {
    return inTurn(this.host, list, (action, i) => this.#start(new Exec(this, action, context, `${place}[${i}]`)).ended);
  }

  /** A builder that nobody has given is no fault. What one that fails would have saved is missing then, but the animation goes on. */
  build(name: string, variables: Variables, report: (error: unknown) => void): void {
    const builder = new Map(Object.entries(this.options.builders ?? {})).get(name);
    try {
      for (const [key, value] of Object.entries(builder?.(variables) ?? {})) this.saved.set(key, value);
    } catch (error) {
      report(error);
    }
  }

  /** Errors in the log reach the crash reports. */
  sendCrashLog(place: string, error: unknown): void {
    if (!(error instanceof Ended)) log.error(`Exec:${place} `, new ScriptError(`${this.options.folder} ${place}`, error));
  }

  #start(exec: Exec): { loading?: Pending; ended?: Pending } {
    const { action, place, report } = exec;
    const perform = () => kinds[action.type]!(exec);
    try {
      if (action.cond && !getCondition(action.cond, exec.context.variables))
        return { ended: this.inOrder(action.animElse ?? [], exec.context, `${place}.animElse`)?.catch(report) };
      const loads = addresses.map((field) => (action[field] ? this.resources.load(exec.text(field)) : undefined));
      const loading = allOf(this.host, loads);
      const work = loading ? loading.then(perform) : perform();
      return { ended: work instanceof Promise ? work.catch(report) : undefined, loading: loading?.catch(() => {}) };
    } catch (error) {
      report(error);
      return {};
    }
  }

  async #play(records: readonly Trigger[], payload: Readonly<Record<string, unknown>>): Promise<void> {
    const known: Variables = (name) => this.saved.get(name) ?? this.options.data?.(name) ?? this.#constants.get(name);
    const levelOf = ({ level = -1 }: Trigger) => level;
    const start = async ({ featureId, animId, builder, context }: Trigger) => {
      const variables = withVariables(known, { ...context, ...payload });
      const clicks = { host: this.host };
      const report = (error: unknown) => this.sendCrashLog(featureId, error);
      try {
        if (builder) this.build(builder, variables, report);
        await this.run(animId, { variables, clicks });
      } catch (error) {
        report(error);
      }
    };
    for (const level of [...new Set(records.map(levelOf))].sort((a, b) => a - b)) {
      const started = records.filter((one) => levelOf(one) === level).map((one) => [one, start(one)] as const);
      await this.host.wait(Promise.all(started.flatMap(([{ isWait }, ended]) => (isWait ? [ended] : []))));
    }
  }
}

/** One action while it runs. It reads its fields as templates. */
export class Exec {
  constructor(
    readonly engine: ArtEngine,
    readonly action: Action,
    readonly context: AnimationContext,
    readonly place: string,
  ) {}

  get host(): Host {
    return this.engine.host;
  }
  get children(): readonly Action[] {
    return typeof this.action.anim === 'object' ? this.action.anim : [];
  }

  /** As the script has it. */
  raw(field: string, otherwise?: string): string {
    const raw = this.action[field] ?? otherwise;
    if (raw === undefined) throw new Error(`It needs "${field}"`);
    return String(raw);
  }
  text(field: string, otherwise?: string): string {
    return modifyName(this.raw(field, otherwise), this.context.variables);
  }
  value(field: string): unknown {
    return getValue(this.action[field], this.context.variables);
  }
  number(field: string, otherwise?: number): number {
    return numberOf(this.value(field) ?? otherwise);
  }
  /** `index` takes the place of "{0}". */
  address(field = 'resId', index = 0): string {
    return modifyName(this.raw(field).replaceAll('{0}', String(index)), this.context.variables);
  }
  node(field = 'resId', index = 0): SceneNode {
    return this.engine.resources.find(this.address(field, index));
  }
  /** Under the name that the field gives, if the action has it. */
  save(field: string, value: unknown): void {
    if (this.action[field]) this.engine.saved.set(this.text(field), value);
  }

  /** The action lasts as long as the work only if it says `isWait`. */
  lasting(work: Pending, isWait = this.action.isWait): Pending {
    if (isWait) return work;
    work?.catch(this.report);
    return undefined;
  }
  /** Plays the animation that the field names. It never fails, so nobody has to wait for it. */
  async playAnimation(field: string): Promise<void> {
    try {
      if (this.action[field]) await this.engine.run(this.text(field), this.context);
    } catch (error) {
      this.report(error);
    }
  }
  readonly report = (error: unknown): void => this.engine.sendCrashLog(`${this.place} (${this.action.type})`, error);
}
