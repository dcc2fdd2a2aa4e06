import { Game } from '../../../engine/game/game.ts';
import type { Host } from '../../../runtime/host.ts';
import { tween } from '../../../runtime/steps.ts';
import { latest } from '../../../runtime/turns.ts';

/** The hum of the reels. It goes on from one spin to the next, and only sinks between them. */
export function spinSoundPlayer(host: Host) {
  const { sounds } = host.get(Game);
  let playing: ReturnType<typeof sounds.play> | undefined;
  let volume = 1;
  const fade = latest(host, (me, to: number, ms: number) => {
    const from = volume;
    return me.animate(tween(ms, (part) => playing?.change({ volume: (volume = from + (to - from) * part) })));
  });
  host.own(() => playing?.stop());
  return {
    play(): void {
      playing?.stop();
      volume = 1;
      playing = sounds.play('AceMachine/MainScreen/spin', { loop: true });
    },
    changeVolume: (to: number, ms: number) => void host.start(() => fade(to, ms)),
    resume: (ms: number) => void host.start(() => fade(1, ms)),
    async stop(ms: number): Promise<void> {
      await fade(0, ms);
      playing?.stop();
      playing = undefined;
    },
  };
}
