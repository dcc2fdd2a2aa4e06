/*
 * Builds short notes from Web Audio objects in the page, which are held here only as references
 * and changed through `page`. Each note has its own oscillator and gain, and all of them lead
 * through one shared gain to the destination. Muting sets that shared gain, so it also silences
 * notes that are still sounding.
 */
import type { Reference } from '../../src/machine/external/mirror/chunks.ts';
import type { Page } from './page.ts';

/**
 * Steps are semitones from 220 Hz: 12 gives 440 Hz, −12 gives 110 Hz.
 */
const note = (step: number) => 220 * 2 ** (step / 12);
const rising = [0, 3, 7, 10, 12, 15, 19, 22];

/** A few plucked notes, made by the client's own sound engine. */
export class MachineSounds {
  readonly #context: Reference;
  readonly #out: Reference;
  readonly #volume: Reference;

  constructor(private readonly page: Page) {
    this.#context = page.construct('AudioContext');
    this.#out = page.create(this.#context, 'createGain');
    this.#volume = page.create(this.#out, 'gain');
    page.change(this.#out, 'connect', page.create(this.#context, 'destination'));
  }

  set isMuted(isMuted: boolean) {
    this.page.change(this.#volume, 'value', isMuted ? 0 : 1);
  }

  #pluck(step: number, loudness: number, decay: number, type: OscillatorType = 'triangle'): void {
    const { page } = this;
    const [voice, gain] = [page.create(this.#context, 'createOscillator'), page.create(this.#context, 'createGain')];
    const [frequency, level] = [page.create(voice, 'frequency'), page.create(gain, 'gain')];
    page.change(voice, 'type', type);
    page.change(frequency, 'value', note(step));
    page.change(level, 'value', loudness);
    // From its loudness the note falls towards zero at once, with `decay` as the time constant in
    // seconds.
    page.change(level, 'setTargetAtTime', 0, 0, decay);
    page.change(voice, 'connect', gain);
    page.change(gain, 'connect', this.#out);
    page.change(voice, 'start');
    // After six time constants about a quarter of a percent of the loudness is left, so the stop
    // isn't heard. A decay of 0.12 s waits 720 ms. The references are forgotten last, because
    // `stop` and `disconnect` still need them.
    setTimeout(() => {
      page.change(voice, 'stop');
      page.change(gain, 'disconnect');
      page.forget(voice, gain, frequency, level);
    }, decay * 6000);
  }

  spin(): void {
    this.page.change(this.#context, 'resume'); // browsers keep silent until the player has touched the page
    this.#pluck(-12, 0.2, 0.12, 'sine');
  }
  /**
   * Each reel sounds a semitone above the one to its left.
   */
  reelStops = (reel: number): void => this.#pluck(-17 + reel, 0.3, 0.07);
  win(factor: number): void {
    // A factor of 1 plays four notes, 2 plays six, and 10 or more all eight.
    const notes = rising.slice(0, factor >= 10 ? 8 : factor >= 2 ? 6 : 4);
    for (const [i, step] of notes.entries()) setTimeout(() => this.#pluck(step + 12, 0.16, 0.22), i * 95);
  }
}

export const silence: Pick<MachineSounds, 'isMuted' | 'spin' | 'reelStops' | 'win'> = {
  isMuted: true,
  spin() {},
  reelStops() {},
  win() {},
};
