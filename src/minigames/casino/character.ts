import { label, states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { Random } from '../../runtime/random.ts';
import { par, play, type Step, wait } from '../../runtime/steps.ts';
import { words } from '../../runtime/words.ts';

/** Of the `dealer` in a scene. */
export const characterParts = {
  character: states('character', 'static', 'speaks', 'gives', 'waves', 'idle_1', 'idle_2'),
  speech: states('speech', 'show', 'hide'),
  line: label('speechTxt'),
};
type Gesture = 'speaks' | 'gives' | 'waves';

const idleMs = 5000;

/** The dealer, who says what the player may do next. */
export class CasinoCharacter {
  #idling: Host | undefined;

  constructor(
    private readonly host: Host,
    private readonly view: View<typeof characterParts>,
  ) {}

  /** Her line stays until the next one. */
  says(key: string, gesture: Gesture = 'speaks', ...values: readonly (string | number)[]): Step {
    return [() => this.tells(key, ...values), par(play(this.view.speech, 'show'), play(this.view.character, gesture))];
  }
  tells(key: string, ...values: readonly (string | number)[]): void {
    this.view.line.text = words(this.host, key, ...values);
  }

  playPlaceUsersBetAnim(): void {
    this.#start(this.says('casino_place_bets'));
  }
  playLetsRollTheDiceAnim(): void {
    this.#start(this.says('casino_lets_roll'));
  }
  playExtraChipsAnim(extra: number): Promise<void> {
    return this.host.animate(this.says(extra > 0 ? 'casino_extra_chips' : 'casino_no_extra_chips', 'gives', extra), wait(900));
  }
  playGoodbyeAnim(): Promise<void> {
    return this.host.animate(this.says('casino_goodbye', 'waves'), wait(900));
  }

  /** While she waits, she looks about. */
  startRandomAnimationTimer(): void {
    this.stopRandomAnimationTimer();
    this.#idling = this.host.child();
    this.#idling.start(async (me) => {
      for (;;) {
        await me.delay(idleMs);
        await me.animate(play(this.view.character, new Random().pick(['idle_1', 'idle_2'] as const)));
      }
    });
  }
  stopRandomAnimationTimer(): void {
    this.#idling?.end();
  }

  #start(step: Step): void {
    this.host.start((me) => me.animate(step));
  }
}
