import { persist } from '../content/downloads.ts';
import type { SoundEntry } from '../content/package.ts';
import { type Clip, playableFiles, type Speaker } from '../media/speaker.ts';

/** On phones the host plays, one player for each sound. */
export class PhoneSpeaker implements Speaker {
  readonly api = 'Host audio';
  readonly opened = Promise.resolve();

  async load(files: SoundEntry['urls']): Promise<Clip> {
    const [address] = playableFiles(files);
    const load = () =>
      new Promise<boolean>((done) => {
        const first = new Audio();
        first.addEventListener('canplaythrough', () => done(true));
        first.addEventListener('error', () => done(false));
        first.preload = 'auto';
        first.src = address;
      });
    if (!(await persist(load, (isLoaded) => !isLoaded))) throw new Error(`${address} could not be loaded.`);
    return ({ volume, loop, ended }) => {
      const player = Object.assign(new Audio(address), { volume, loop });
      let timer: ReturnType<typeof setInterval> | undefined;
      const fade = (to: number, ms: number, then?: () => void) => {
        const [from, start] = [player.volume, performance.now()];
        clearInterval(timer);
        timer = setInterval(() => {
          const part = Math.min(1, (performance.now() - start) / ms);
          player.volume = from + (to - from) * part;
          if (part < 1) return;
          clearInterval(timer);
          then?.();
        }, 30);
      };
      const end = () => {
        clearInterval(timer);
        player.src = ''; // the host gives its player back
        ended();
      };
      player.addEventListener('ended', end);
      void player.play();
      return { fade, loop: (isLooped) => void (player.loop = isLooped), stop: (ms) => fade(0, ms, end) };
    };
  }
}
