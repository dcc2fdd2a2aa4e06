import type { SceneNode } from '../../../engine/nodes/node.ts';
import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { showFeatureWidget } from '../../../framework/widgets/widget.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { mapped, stateSwitch } from '../../../runtime/observable.ts';
import { text } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { words } from '../../../runtime/words.ts';
import { HallOfFame } from '../../progression/hall-of-fame/api.ts';
import { SmashAhead } from './api.ts';
import { log, openArena, smashGames } from './arena.ts';
import { rampart } from './look.ts';

const Horn = sceneView('SmashAhead/WidgetMsp/sceneStar.object', { icon: holder('starIcon') });

/** Horns on the way to the next wall, and a call when one waits. */
const widget = (host: Host): void =>
  showFeatureWidget(
    host,
    {
      type: 'SMASH_AHEAD',
      title: 'smash_title',
      logo: 'SmashAhead/WidgetMsp/ram',
      token: (me: Host, into: SceneNode) => build(me, Horn, into),
      theme: rampart,
      open: (me) => openArena(me),
    },
    mapped(host.get(smashGames), (state) => {
      if (!state) return undefined;
      const { games, collected, needed, endsAt } = state;
      const way = { progress: needed > 0 ? collected / needed : 0, counter: `${collected}/${needed}` };
      return { ...(games.length > 0 ? { action: words(host, 'smash_smash'), dot: games.length } : way), until: endsAt };
    }),
  );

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
      widget(host);
    },
  ],
  game: [offerNewGame],
});
