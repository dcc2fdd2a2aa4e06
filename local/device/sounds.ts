import type { HostApi, HostSound } from '../../src/native/api.ts';
import { resolve } from './network.ts';
import type { SoundCall } from './speaker.ts';

/** Players whose sound comes from the page: workers have none. */
export function soundsOf(tell: (player: number, call: SoundCall, value?: unknown) => void) {
  const ended = new Map<number, () => void>();
  let last = 0;
  class InternalSoundPlayer implements HostSound {
    readonly #id = ++last;

    createSoundPlayer(address: string, end: () => void): void {
      ended.set(this.#id, end);
      tell(this.#id, 'create', resolve(address));
    }
    removeSoundPlayer(): void {
      ended.delete(this.#id);
      tell(this.#id, 'removeSoundPlayer');
    }
    playSound = (fromStart: boolean) => tell(this.#id, 'playSound', fromStart);
    pauseSound = () => tell(this.#id, 'pauseSound');
    stopSound = () => tell(this.#id, 'stopSound');
    setVolume = (volume: number) => tell(this.#id, 'setVolume', volume);
    setLooping = (isLooping: boolean) => tell(this.#id, 'setLooping', isLooping);
  }
  const functions: Pick<HostApi, 'InternalSoundPlayer'> = { InternalSoundPlayer };
  return { functions, soundEnded: (player: number) => ended.get(player)?.() };
}
