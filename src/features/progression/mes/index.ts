/*
 * Puts the feature together from parts that run always and parts that belong to a game, and opens
 * unseen linear events after login. The watcher on the event list picks them, and a queue shows
 * their arenas in turn.
 */
import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { inTurn } from '../../../runtime/turns.ts';
import { Mes } from './api.ts';
import { openArena } from './arena.ts';
import { rewardsTooltip, timerUrgency, tokenReceivingQueue, widgetFocus } from './machine.ts';
import { MesServer } from './server.ts';
import { followEvents, mesEvents } from './state.ts';
import { entryPoints } from './widget.ts';

/** Events that the player has not seen yet open by themselves, each of them once. */
function forcedOpenOnLogin(host: Host): void {
  const opened = new Set<string>();
  const open = inTurn(host, (me, energyType: string) =>
    interrupt(me, { rank: 'news', in: ['LOBBY', 'GAME'], isIntroduction: true }, async (place) => {
      // Nothing waits for the server's answer here, so a slow one doesn't hold back the arena.
      place.start((one) => one.ask(MesServer.shown, { energyType }));
      await openArena(place, { energyType, source: 'forced_open_on_login' });
    }),
  );
  host.get(mesEvents).watch(host, (events) => {
    for (const { mechanicType, shown, energyType } of events)
      if (mechanicType === 'LINEAR' && !shown && !opened.has(energyType)) {
        // Noted before the arena opens: the list can change again while this one waits its turn,
        // with the event still not marked as shown.
        opened.add(energyType);
        host.start(() => open(energyType));
      }
  });
}

export default feature({
  always: [answer(Mes, { openArena }), followEvents, forcedOpenOnLogin, entryPoints],
  game: [widgetFocus, tokenReceivingQueue, timerUrgency, rewardsTooltip],
});
