import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { Alarm, clock } from '../../../runtime/clock.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { words } from '../../../runtime/words.ts';
import { missionsItem } from '../../progression/missions-center/api.ts';
import { EnhancerMiniGame } from './api.ts';
import { openForge } from './forge.ts';
import { enhancerModelWatcher, enhancerState } from './state.ts';

/** Nothing for a player who has no dragon. */
const dragon = perSession((session) => {
  const mood = new Observable<'FREE' | 'RESTS' | undefined>(undefined);
  const state = session.get(enhancerState);
  const look = () => {
    const { timeToFreeChest } = state.value ?? {};
    mood.value = timeToFreeChest === undefined ? undefined : timeToFreeChest > clock.now() ? 'RESTS' : 'FREE';
    nextFree.set(mood.value === 'RESTS' ? timeToFreeChest! : Infinity);
  };
  const nextFree = new Alarm(session, look);
  state.watch(session, look);
  return mood;
});
/** The missions lead to the dragon, who calls for the player when a chest is free. The others are for sale. */
const mission = missionsItem(dragon, (mood, host) => {
  return (
    mood && {
      id: 'ENHANCER_MINI_GAME',
      title: words(host, 'enhancer_title'),
      description: words(host, mood === 'FREE' ? 'enhancer_mission' : 'enhancer_missionRests'),
      prize: 'EnhancerMiniGame/Entrance/dragon',
      isReady: mood === 'FREE',
      checkIt: (me: Host) => openForge(me),
    }
  );
});

export default feature({
  always: [
    answer(EnhancerMiniGame, {
      open: (host) => openForge(host),
      openWithParams: (host, { opensFreeChest }) => openForge(host, opensFreeChest),
    }),
    enhancerModelWatcher,
    mission,
  ],
  lobby: [(host) => host.ask(enhancerState)],
});
