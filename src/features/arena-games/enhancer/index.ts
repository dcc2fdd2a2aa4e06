import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { missionsItem } from '../../progression/missions-center/api.ts';
import { EnhancerMiniGame } from './api.ts';
import { openForge } from './forge.ts';
import { enhancerModelWatcher, enhancerState } from './state.ts';

/** While a chest is free, the missions lead to the dragon. */
const freeChest = missionsItem(enhancerState, (state, host) => {
  if (!state || state.timeToFreeChest > clock.now()) return undefined;
  return {
    id: 'ENHANCER_MINI_GAME',
    title: words(host, 'enhancer_title'),
    description: words(host, 'enhancer_mission'),
    prize: 'EnhancerMiniGame/Entrance/dragon',
    isReady: true,
    checkIt: (me: Host) => openForge(me),
  };
});

export default feature({
  always: [
    answer(EnhancerMiniGame, {
      open: (host) => openForge(host),
      openWithParams: (host, { opensFreeChest }) => openForge(host, opensFreeChest),
    }),
    enhancerModelWatcher,
    freeChest,
  ],
  lobby: [(host) => host.ask(enhancerState)],
});
