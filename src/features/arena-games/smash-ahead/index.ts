import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { answer, isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { HallOfFame } from '../../progression/hall-of-fame/api.ts';
import { SmashAhead } from './api.ts';
import { howToPlay, openArena } from './arena.ts';
import { FoundPopup } from './popups.ts';
import { smashGames } from './state.ts';

const Offered = saved({ SmashAheadOfferedFor: text });

/** A wall that has just been found is offered once, when the reels rest. The offer lasts until the player has seen what its game brought. */
const offerNewGame = (host: Host): void =>
  mapped(host.get(smashGames), (state) => state?.games[0]?.gameUid).watch(host, (gameUid) => {
    const notes = host.get(Offered);
    if (gameUid === undefined || notes.SmashAheadOfferedFor === gameUid) return;
    void interrupt(host, { rank: 'news', in: ['GAME'] }, async (place) => {
      const { games, endsAt, needed } = place.get(smashGames).value!;
      if (games[0]?.gameUid !== gameUid) return; // played on another device meanwhile
      // The hall has a widget that leads to the game later. Without it this is the only way in, and comes in each machine.
      const hasHall = isServed(place, HallOfFame.offerSmashAhead);
      if (hasHall) notes.SmashAheadOfferedFor = gameUid;
      const isWanted = hasHall
        ? await place.ask(HallOfFame.offerSmashAhead, { points: needed, endsAt })
        : (await place.show(FoundPopup)) === 'OK';
      if (isWanted) await openArena(place);
    });
  });

export default feature({
  always: [
    answer(SmashAhead, { openArena: (host) => openArena(host) }),
    howToPlay,
    rewardKind(SkuId.SMASH_AHEAD_GAME, { process: (session) => session.get(smashGames).refresh() }),
    (host) => host.ask(smashGames),
  ],
  game: [offerNewGame],
});
