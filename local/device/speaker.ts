import type { HostSound } from '../../src/native/api.ts';
import type { Host, Page } from './phone.ts';

export type SoundCall = Exclude<keyof HostSound, 'createSoundPlayer'> | 'create';

const deeds: Readonly<Record<Exclude<SoundCall, 'create' | 'removeSoundPlayer'>, (audio: HTMLAudioElement, value: any) => void>> = {
  playSound: (audio) => void audio.play().catch(() => {}), // browsers are silent until the first touch
  pauseSound: (audio) => audio.pause(),
  stopSound(audio) {
    audio.pause();
    audio.currentTime = 0;
  },
  setVolume: (audio, volume: number) => (audio.volume = volume),
  setLooping: (audio, isLooping: boolean) => (audio.loop = isLooping),
};

/** Plays what the app asks for. */
export function speaker(host: Host): Pick<Page, 'sound'> {
  const players = new Map<number, HTMLAudioElement>();
  return {
    sound(player, call, value) {
      const audio = players.get(player);
      if (call === 'create') {
        const made = new Audio(value as string);
        made.addEventListener('ended', () => host.soundEnded(player));
        players.set(player, made);
      } else if (call === 'removeSoundPlayer') {
        audio?.pause();
        players.delete(player);
      } else if (audio) deeds[call](audio, value);
    },
  };
}
