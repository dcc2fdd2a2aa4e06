import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { HallOfFame } from '../../progression/hall-of-fame/api.ts';
import { SmashAhead } from './api.ts';
import { openArena } from './arena.ts';
import { log, smashGames } from './state.ts';

const Offered = saved({ SmashAheadOfferedFor: text });

/** A wall that has just been found is offered once, when the reels rest. */
const offerNewGame = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(smashGames), (state) => state?.games[0]?.gameUid),
    async (me, gameUid) => {
      const notes = me.get(Offered);
      if (gameUid === undefined || notes.SmashAheadOfferedFor === gameUid) return;
      notes.SmashAheadOfferedFor = gameUid;
      const { endsAt, needed } = me.get(smashGames).value!;
      await interrupt(me, { rank: 'news', in: ['GAME'] }, async (place) => {
        if (await place.ask(HallOfFame.offerSmashAhead, { points: needed, endsAt })) await openArena(place);
      });
    },
  );

export default feature({
  always: [
    answer(SmashAhead, { openArena: (host) => openArena(host) }),
    async (host) => {
      log.info('Your feature [SmashAhead] is started successfully!');
      await host.ask(smashGames);
    },
  ],
  game: [offerNewGame],
});
