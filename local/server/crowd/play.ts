import { setTimeout as sleep } from 'node:timers/promises';
import { range } from '../../../src/runtime/numbers.ts';
import { Random } from '../../../src/runtime/random.ts';
import { steer } from '../control.ts';
import { checkBooks } from './books.ts';
import { Guest } from './guest.ts';

/** A server in a process of its own, which finds its players again when it is started anew. */
interface Killable {
  readonly address: string;
  start(): Promise<void>;
  stop(signal: 'SIGKILL'): Promise<void>;
}
interface Plan {
  readonly guests: number;
  /** How often the server is killed while they play. */
  readonly kills: number;
  /** Milliseconds before each kill, and after the last one. */
  readonly between: number;
  readonly seed: number;
}

/**
 * So many guests do what nobody can do alone: they found clans, trade cards, pair up, sit in rooms and play for their clan in its
 * tournament. They do it all at once, by the chances of one seed, while their server is killed and started again.
 */
export async function playTogether(server: Killable, file: string, { guests, kills, between, seed }: Plan) {
  const control = steer(server.address);
  const crowd: Guest[] = [];
  crowd.push(...(await Promise.all(range(guests).map((i) => Guest.arrive(server.address, control, crowd, new Random(seed + i))))));

  let isOver = false;
  const playing = Promise.all(crowd.map((guest) => guest.play(() => isOver)));
  for (let left = kills; left > 0; left--) {
    await sleep(between);
    await control.trouble({ path: '', drop: true, times: 1e9 }); // its last answers die with it
    await sleep(200);
    await server.stop('SIGKILL');
    await server.start();
  }
  await sleep(between);
  isOver = true;
  await playing;
  await Promise.all(crowd.map((guest) => guest.settle(control)));
  await server.stop('SIGKILL');

  const done: Record<string, number> = {};
  for (const guest of crowd) for (const [deed, times] of Object.entries(guest.done)) done[deed] = (done[deed] ?? 0) + times;
  const wrong = [...crowd.flatMap((guest) => guest.wrong), ...checkBooks(file, crowd)];
  for (const guest of crowd) guest.leaveGame();
  /** `done`: how often the guests have done what. `wrong`: what does not add up, a line each. */
  return { done, wrong };
}
