import { isInside, Touches } from '../../engine/input/touch.ts';
import type { SceneNode } from '../../engine/nodes/node.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { OwnedList, reaches } from '../../runtime/observable.ts';
import { type Disposable, Signal, type SourceFor } from '../../runtime/signal.ts';
import { holdNotices } from '../screen/hold-notices.ts';
import { holdInterruptions } from '../screen/interrupt.ts';
import { placeOf } from '../screen/place.ts';
import { Screen } from '../screen/screen.ts';
import type { Art } from '../views/dynamic-art.ts';
import { isOnScreen } from '../views/nodes.ts';
import { back } from '../views/view.ts';
import { checkTutorial, resolveTutorialService, type TutorialProgress, type TutorialServiceType } from './progress.ts';
import { type Mask, type Speech, type Target, type TutorialFingerPosition, TutorialStage } from './stage.ts';

const log = logger('Tutorial', Category.FEATURE);

const usualFade = 0.8;

type Until = { readonly button: Target } | { readonly inRect: Target } | SourceFor<any, Host> | 'manual';

export interface TutorialStep extends Speech {
  /** By which the controller calls it; its place in the list unless said. */
  readonly stepIndex?: number;
  /** From 0 to 1; 0.8 unless said. `false`: the player has the whole screen. */
  readonly fade?: number | false;
  readonly fadeMs?: number;
  /** The fade stays up into the next step, unless this is false or that step waits for its activation. */
  readonly keepFade?: boolean;
  /** False for a view that knows no upright layout: the screen lies while it shows. */
  readonly portraitAllowed?: false;
  readonly highlight?: readonly Target[];
  readonly finger?: Target;
  readonly fingerPosition?: TutorialFingerPosition;
  readonly image?: Art;
  readonly mask?: Mask;
  /** A view of the feature's own, built into the layer. */
  readonly view?: (host: Host, layer: SceneNode) => unknown;

  /** It shows when its turn comes, unless it waits for `tryActivateStep` or for an event. */
  readonly activation?: 'manual' | SourceFor<any, Host>;
  /**
   * It ends with a tap anywhere, unless it waits for a button, a tap within a node, an event or `tryDeactivateStep`.
   * A function is asked when the step's turn comes.
   */
  readonly until?: Until | (() => Until | undefined);
  /** In place of `until`: a step that does its own work, and ends when it returns. */
  readonly run?: (host: Host, stage: TutorialStage) => unknown;

  /** `skip` goes on with the next step; `stop` leaves the rest for another time. */
  readonly validate?: (host: Host) => 'show' | 'skip' | 'stop' | PromiseLike<'show' | 'skip' | 'stop'>;
  /** Brings the screen to where the step needs it, when the tutorial is resumed here. */
  readonly restore?: (host: Host) => unknown;
  readonly beforeActivate?: (host: Host) => unknown;
  readonly deInitialize?: (host: Host) => unknown;
}

export interface TutorialOptions {
  /** False keeps the fade until the controller is disposed, for what follows at once. */
  readonly removeFadeOnComplete?: boolean;
  /** Where it plays; above lobby, machine and their popups unless said. */
  readonly layer?: SceneNode;
}

/** A running tutorial. It begins with the first step that is not done yet; the back button skips it for good. */
class TutorialController implements Disposable {
  readonly stepActivated = new Signal<number>();
  readonly #host: Host;
  readonly #stage: TutorialStage;
  readonly #called = new OwnedList<number>();
  readonly #deactivated = new Signal<number>();
  readonly #over: Promise<unknown>;

  constructor(
    owner: Host,
    private readonly progress: TutorialProgress,
    steps: readonly TutorialStep[],
    { removeFadeOnComplete = true, layer = owner.get(Screen).flights }: TutorialOptions,
  ) {
    this.#host = owner.child();
    this.#stage = new TutorialStage(this.#host, layer);
    const play = async (me: Host) => {
      const isFinished = await this.#play(me, steps);
      if (isFinished && !removeFadeOnComplete) return;
      await this.#stage.removeFade(me);
      this.dispose();
    };
    this.#over = this.#host.run(play).catch((error: unknown) => {
      if (this.#host.ended) return;
      this.dispose();
      throw error;
    });
    this.#over.catch(() => {}); // whoever observes hears of it
  }

  /** Ends with the tutorial, and fails when a step has. */
  async observe(): Promise<void> {
    await this.#over;
  }
  tryActivateStep(stepIndex: number): void {
    this.#called.add(this.#host, stepIndex);
  }
  tryDeactivateStep(stepIndex: number): void {
    this.#deactivated.emit(stepIndex);
  }
  dispose(): void {
    this.#host.end();
  }

  async #play(host: Host, steps: readonly TutorialStep[]): Promise<boolean> {
    const first = await this.progress.getActiveStep();
    if (first > 0) await steps[first]?.restore?.(host);
    for (const [place, step] of steps.entries()) {
      if (place < first) continue;
      const stepIndex = step.stepIndex ?? place;
      if (step.activation) await this.#activation(host, step.activation, stepIndex);
      const verdict = (await step.validate?.(host)) ?? 'show';
      if (verdict === 'stop') return false;
      if (verdict === 'show' && (await this.#step(host, step, stepIndex)) === 'back') {
        await this.progress.skipTutorial();
        return false;
      }
      await this.progress.processStep(place + 1);
    }
    return true;
  }

  async #activation(host: Host, activation: NonNullable<TutorialStep['activation']>, stepIndex: number): Promise<void> {
    await host.run(async (me) => {
      if (activation !== 'manual') me.on(activation, () => this.tryActivateStep(stepIndex));
      if (!this.#called.value.includes(stepIndex)) await this.#stage.removeFade(me);
      await reaches(me, this.#called, (called) => called.includes(stepIndex));
    });
  }

  async #step(host: Host, step: TutorialStep, stepIndex: number): Promise<'back' | 'done' | undefined> {
    const outcome = await host.run(async (me) => {
      await placeOf(me)?.occupy(me);
      holdInterruptions(me);
      holdNotices(me);
      if (step.portraitAllowed === false) me.get(Screen).lie(me);
      await step.beforeActivate?.(me);
      const until = typeof step.until === 'function' ? step.until() : step.until;
      const left = me.next(back).then(() => 'back' as const);
      const called = new Promise<void>((done) => me.on(this.#deactivated, (index) => index === stepIndex && done()));
      // From the start: a quick player taps what is highlighted before finger and bubble are there.
      const triggered = step.run ? undefined : this.#trigger(me, until);
      const shown = this.#show(me, step, until).then(() => {
        this.stepActivated.emit(stepIndex);
        return Promise.race([called, step.run ? step.run(me, this.#stage) : (triggered ?? this.#lateTrigger(me, until))]);
      });
      triggered?.catch(() => {}); // if showing fails, nobody waits for it
      return Promise.race([left, shown.then(() => 'done' as const)]);
    });
    await step.deInitialize?.(host);
    if (step.keepFade === false) await this.#stage.removeFade(host, step.fadeMs);
    return outcome;
  }

  async #show(host: Host, step: TutorialStep, until: Until | undefined): Promise<void> {
    const { fade = usualFade, fadeMs, highlight = [], finger, image, mask } = step;
    const stage = this.#stage;
    const pressed = typeof until === 'object' && 'button' in until ? [until.button] : [];
    host.start((me) => (fade === false ? stage.removeFade(me, fadeMs) : stage.fade(me, fade, fadeMs)));
    if (mask) await stage.mask(host, mask);
    if (fade !== false) await stage.highlight(host, ...new Set([...highlight, ...pressed]));
    if (image) await stage.image(host, image);
    if (step.text || step.bubbleImage) await stage.speak(host, step);
    await step.view?.(host, stage.front);
    if (finger) await stage.finger(host, finger, step.fingerPosition);
  }

  /** Nothing where what the player must touch is not on the screen. */
  #trigger(host: Host, until: Until | undefined): Promise<unknown> | undefined {
    if (!until) return undefined;
    if (until === 'manual') return host.wait(new Promise(() => {}));
    if ('add' in until) return host.next(until);
    const node = this.#stage.find(host, 'button' in until ? until.button : until.inRect);
    // A button that is switched off, covered or gone must not keep the player here for ever.
    return (
      node &&
      host.wait(
        new Promise<void>((done) => {
          if ('button' in until) host.on(node.tapped, () => done());
          host.on(host.get(Touches).ended, (touch) => (isInside(node, touch) || !isOnScreen(node)) && done());
          host.own(node.life.own(() => done()));
        }),
      )
    );
  }

  /** For what the step itself has brought onto the screen. */
  #lateTrigger(host: Host, until: Until | undefined): Promise<unknown> {
    const triggered = this.#trigger(host, until);
    if (!triggered && typeof until === 'object' && !('add' in until)) {
      const target = 'button' in until ? until.button : until.inRect;
      log.warn(`"${typeof target === 'string' ? target : target.id}" is not on the screen, so any tap ends the step`);
    }
    return triggered ?? this.#stage.tap(host);
  }
}

/** Starts a tutorial, whether or not it is due: ask `checkTutorial` first. It ends with the host. */
export const useTutorial = (
  host: Host,
  tutorialType: string,
  serviceType: TutorialServiceType,
  steps: readonly TutorialStep[],
  options: TutorialOptions = {},
): TutorialController =>
  new TutorialController(host, resolveTutorialService(host, tutorialType, serviceType, steps.length), steps, options);

/**
 * Plays what is left of a tutorial, and answers whether there was anything. A failure only ends it:
 * `await tutorial(host, 'quest-intro', 'Local', [{ text: hello }, { text: tapHere, finger: 'playBtn', until: { button: 'playBtn' } }])`.
 */
export async function tutorial(
  host: Host,
  tutorialType: string,
  serviceType: TutorialServiceType,
  steps: readonly TutorialStep[],
): Promise<boolean> {
  if (!(await checkTutorial(host, tutorialType, serviceType, steps.length))) return false;
  const running = useTutorial(host, tutorialType, serviceType, steps).observe();
  await host.wait(running.catch((error: unknown) => log.warn(`Error during ${tutorialType} tutorial.`, error)));
  return true;
}
