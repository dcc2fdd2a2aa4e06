import { type Action, type Player, start, type Step } from '../runtime/steps.ts';

/** Steps that run beside the flow, each under a name. */
export class Channels<M extends Player> {
  readonly #playing = new Map<string | symbol, Action[]>();

  constructor(private readonly player: M) {}

  /** In place of what ran there. A new symbol is a channel that nobody else can reach. */
  play(channel: string | symbol, step: Step<M>): void {
    this.#playing.set(channel, [start(step, this.player)]);
    this.#advance(channel, 0);
  }

  /** After all that runs there. */
  add(channel: string, step: Step<M>): void {
    const queue = this.#playing.get(channel);
    if (queue) queue.push(start(step, this.player));
    else this.play(channel, step);
  }

  stop(channel: string): void {
    this.#playing.delete(channel);
  }

  isPlaying(channel: string): boolean {
    return this.#playing.has(channel);
  }

  /** Lasts as long as the channel plays. Skipping it skips the channel. */
  finished(channel: string): Step<M> {
    return () => ({
      tick: (ms) => {
        if (ms === Infinity) this.#advance(channel, ms);
        return !this.isPlaying(channel);
      },
    });
  }

  tick(ms: number): void {
    for (const channel of this.#playing.keys()) this.#advance(channel, ms);
  }

  #advance(channel: string | symbol, ms: number): void {
    const queue = this.#playing.get(channel) ?? [];
    for (let left = ms; queue[0] && queue[0].tick(left) !== false; left = ms === Infinity ? ms : 0) queue.shift();
    if (!queue.length && this.#playing.get(channel) === queue) this.#playing.delete(channel);
  }
}
