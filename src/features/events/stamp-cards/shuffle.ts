import { sound } from '../../../framework/motion/motion.ts';
import type { View } from '../../../framework/views/view.ts';
import type { Host } from '../../../runtime/host.ts';
import { Random } from '../../../runtime/random.ts';
import { forever, par, play, type Step, unlessSkipped, wait } from '../../../runtime/steps.ts';
import type { tileParts } from './tiles.ts';

type Tiles = ReadonlyMap<number, Pick<View<typeof tileParts>, 'light'>>;

/** Milliseconds that the light stays on a tile while it runs, and on the last ones before it rests. */
const [runs, slowsDown] = [90, [110, 140, 180, 240, 320]];

/** A light that jumps from tile to tile until it is stopped, and then comes to rest on those that win. */
export function startShuffle(host: Host, tiles: Tiles, winners: readonly number[]): { stop(): Promise<void> } {
  const chance = new Random();
  const running = host.child();
  let lit: number | undefined;
  const off = () => void (lit !== undefined && (tiles.get(lit)!.light.state = 'off'));
  const jump = () => {
    off();
    lit = chance.pick([...tiles.keys()].filter((id) => id !== lit));
    if (lit !== undefined) tiles.get(lit)!.light.state = 'passes';
  };
  const hop = (ms: number): Step<Host> => [jump, unlessSkipped(sound('StampCards/tick')), wait(ms)];
  running.start((me) => me.animate(forever(hop(runs))));
  return {
    async stop() {
      running.end();
      await host.animate(...slowsDown.map(hop), off);
      const won = winners.flatMap((id) => tiles.get(id) ?? []);
      await host.animate(sound('StampCards/won'), par(...won.map(({ light }) => play(light, 'wins'))));
    },
  };
}
