import { clock } from '../runtime/clock.ts';
import type { Host } from '../runtime/host.ts';
import { doubtAll } from '../runtime/live.ts';
import { Machines } from './api.ts';

/** Tells the game when a machine's spins begin and end. What they have moved without a word of the server is asked for again. */
export function spinTeller(host: Host, machine: number) {
  let beganAt = -Infinity;
  const renew = () => {
    doubtAll(host, 'movedBySpins', beganAt);
    beganAt = -Infinity;
  };
  host.own(renew); // the player may leave while the reels still turn
  return {
    began(bet: number): void {
      beganAt = clock.now();
      host.publish(Machines.spinStarted, { machine, bet });
    },
    /** Also when the machine comes to rest without a spin. */
    ended(): void {
      host.publish(Machines.spinEnded, { machine });
      renew();
    },
  };
}
