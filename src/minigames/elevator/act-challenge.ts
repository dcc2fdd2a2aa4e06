/** The weekly time challenge of the lift, as the player follows it during a ride. */

import type { SceneNode } from '../../engine/nodes/node.ts';
import { type TimeChallenge, TimeChallengeMoved, TimeChallenges } from '../../features/events/time-challenges/api.ts';
import { hasFlag } from '../../framework/feature.ts';
import { showTip } from '../../framework/toolkit/tooltip.ts';
import { checkTutorial, skipTutorial } from '../../framework/tutorial/progress.ts';
import { build, button, label, progress, sceneView } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { shareOf } from '../../runtime/numbers.ts';
import { move } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';
import { DashesInfoServer } from './server.ts';
import { actChallengeKey } from './settings.ts';

const log = logger('Elevator', Category.FEATURE);

/** What the challenge asks for, in floors. */
interface ActProgress {
  readonly progress: number;
  readonly target: number;
}
/**
 * Undefined stands for no challenge, and a target of 0 counts as none, so whoever divides by the
 * target has one above zero.
 */
const progressOf = (challenge: TimeChallenge | undefined): ActProgress | undefined =>
  challenge && challenge.target > 0 ? { progress: challenge.progress, target: challenge.target } : undefined;

async function isDashChallengeActive(host: Host): Promise<boolean> {
  try {
    const { status } = await host.ask(DashesInfoServer.info);
    log.info(`Act challenge from dash service is: ${status}`);
    return status === 'ACTIVE';
  } catch (error) {
    // Once the host has ended, the error is passed on. Otherwise a failed request counts as an act
    // that is not on, and the ride goes on without it.
    if (host.ended) throw error;
    log.error('Failed to get dash status for elevator act challenge.', error);
    return false;
  }
}

const tipMs = 6000;

/** Keeps what it has read for one ride. */
export class ActChallenge {
  /** The tip has been shown in this ride, or its time is over. */
  wasTooltipShown = false;
  #tip: Host | undefined;
  #isOn: Promise<boolean> | undefined;
  /**
   * The wrapper tells "asked, and there is no challenge" from "not asked yet", which a bare
   * undefined could not.
   */
  #known: { readonly info: ActProgress | undefined } | undefined;

  constructor(private readonly host: Host) {}

  explain(host: Host, target: SceneNode, text: string): void {
    this.wasTooltipShown = true;
    // The earlier tip ends first, so that two of them don't stand at once. The new one runs in a
    // child of the host, which can be ended without ending the host itself.
    this.#tip?.end();
    this.#tip = host.child();
    this.#tip.start((me) => showTip(me, target, text, tipMs));
  }
  /** No tip stands before an open door, or a bomb. */
  endTip(): void {
    // Set even if no tip was shown, so that showActProgress doesn't open one by itself later in
    // the ride.
    this.wasTooltipShown = true;
    this.#tip?.end();
  }

  isOn(): Promise<boolean> {
    // The promise is kept, not its result, so callers that come while the first request is under
    // way share it. An answer of false stays for the ride, too.
    return (this.#isOn ??= isDashChallengeActive(this.host));
  }
  async getProgress(): Promise<ActProgress | undefined> {
    return this.#known ? this.#known.info : this.refreshProgress();
  }
  async refreshProgress(): Promise<ActProgress | undefined> {
    const { challenge } = await this.host.ask(TimeChallenges.get, { key: actChallengeKey });
    // Replaces what getProgress answers from then on, also when the challenge is gone.
    this.#known = { info: progressOf(challenge) };
    return this.#known.info;
  }
}

const Progress = sceneView('MiniGame/Elevator/sceneActProgress.object', {
  open: button('actBtn'),
  bar: progress('actBar'),
  counter: label('actTxt'),
});

export const actTutorial = 'elevator_act_challenge';

/** Fills the place with the progress, for as long as the host lives. Nothing where no act is on. */
export async function showActProgress(host: Host, act: ActChallenge, into: SceneNode, how: 'FRESH' | 'KNOWN' = 'FRESH'): Promise<void> {
  // The flag is checked first, so that the server isn't asked where the bar is switched off.
  if (!hasFlag(host, 'shinyShowProgressBar') || !(await act.isOn())) return;
  // FRESH asks the server again, while KNOWN takes what this ride has read and asks only if there
  // is nothing yet.
  const first = await (how === 'FRESH' ? act.refreshProgress() : act.getProgress());
  if (!first) return;
  const view = await build(host, Progress, into);
  const show = ({ progress, target }: ActProgress) => {
    view.counter.text = `${progress}/${target}`;
    host.start((me) => me.animate(move(view.bar, { value: shareOf(progress, target, 1) }, 500)));
  };
  show(first);
  host.on(TimeChallengeMoved, async ({ key }) => {
    if (key !== actChallengeKey) return;
    // The event is used for its key alone, and the numbers are read anew. If the challenge is
    // gone, the bar keeps its last state.
    const now = await act.refreshProgress();
    if (now) show(now);
  });
  const explain = () => act.explain(host, view.open, words(host, 'elevator_actTip', first.target));
  host.on(view.open.tapped, explain);
  // wasTooltipShown is read after the wait, so a tip that was tapped open or ended in the meantime
  // keeps this one from opening. Taps on the button explain regardless.
  if (!(await checkTutorial(host, actTutorial, 'Local')) || act.wasTooltipShown) return;
  explain();
  // Reached only when the tip was opened here, so a ride that returned above leaves the tutorial
  // as it was.
  await skipTutorial(host, actTutorial, 'Local');
}
