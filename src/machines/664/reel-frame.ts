import type { Spin } from '../../machine/answer.ts';
import { feature } from '../../machine/machine.ts';
import { play, set } from '../../machine/screen.ts';

export const slotStates = ['BaseGame', 'FreeSpins', 'CoinGrab'] as const;
const byRoute: Readonly<Record<string, (typeof slotStates)[number]>> = {
  freeSpin: 'FreeSpins',
  collectReward: 'FreeSpins',
  coinGrab: 'CoinGrab',
};
const stateOf = (route: string) => byRoute[route.split('/')[0]!] ?? 'BaseGame';

function change({ route }: Spin) {
  const [now, next] = [stateOf(route.current), stateOf(route.next)];
  return play('reel_frame', now === next ? next : `${now}_to_${next}`);
}

/** The frame glows in the colour of what is being played, and flares when that changes. */
export const reelFrame = feature({
  play: {
    init: ({ route }) => set('reel_frame', stateOf(route.next)),
    switchState: change,
  },
});
