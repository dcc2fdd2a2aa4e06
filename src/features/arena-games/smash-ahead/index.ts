import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { HallOfFame } from '../../progression/hall-of-fame/api.ts';
import { SmashAhead } from './api.ts';
import { howToPlay, openArena } from './arena.ts';
import { FoundPopup } from './popups.ts';
import { smashGames } from './state.ts';

const Offered = saved({ SmashAheadOfferedFor: text });

/** A wall that has just been found is offered once, when the reels rest. */
const offerNewGame = (host: Host): void =>
  stateSwitch(
    host,
    mapped(host.get(smashGames), (state) => state?.games[0]?.gameUid),
    async (me, gameUid) => {
      const notes = me.get(Offered);
      if (gameUid === undefined || notes.SmashAheadOfferedFor === gameUid) return;
      const { endsAt, needed } = me.get(smashGames).value!;
      await interrupt(me, { rank: 'news', in: ['GAME'] }, async (place) => {
        // The hall has a widget that leads to the game later. Without it this is the only way in, and comes in each machine.
        const hasHall = isServed(place, HallOfFame.offerSmashAhead);
        if (hasHall) notes.SmashAheadOfferedFor = gameUid;
        const isWanted = hasHall
          ? await place.ask(HallOfFame.offerSmashAhead, { points: needed, endsAt })
          : (await place.show(FoundPopup)) === 'OK';
        if (isWanted) await openArena(place);
      });
    },
  );

export default feature({
  always: [
    answer(SmashAhead, { openArena: (host) => openArena(host) }),
    howToPlay,
    rewardKind(SkuId.SMASH_AHEAD_GAME, { process: (session) => session.get(smashGames).refresh() }),
    (host) => host.ask(smashGames),
  ],
  game: [offerNewGame],
});
