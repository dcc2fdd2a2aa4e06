import { feature } from '../../framework/feature.ts';
import { busy } from '../../framework/popups/busy.ts';
import { placeOf } from '../../framework/screen/place.ts';
import { noticeView, showNotice } from '../../lobby/notifications/api.ts';
import { answer } from '../../runtime/bus.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { latest } from '../../runtime/turns.ts';
import { words } from '../../runtime/words.ts';
import { skusForPlayer } from '../../store/bundles/api.ts';
import { GoForIt } from './api.ts';
import { loadAssets } from './assets.ts';
import { GoForItServer } from './server.ts';
import { Go4ItTable, type PrizedSet } from './table.ts';

const log = logger('OpenGo4ItCommand', Category.FEATURE);

const Indication = noticeView('Go4It/Lobby/sceneGo4ItIndication.object');

async function loadSets(host: Host): Promise<PrizedSet[]> {
  const { sets } = await host.ask(GoForItServer.getChallengeConfig);
  const prizes = await host.attempt(
    skusForPlayer(
      host,
      sets.map(({ bundleId }) => bundleId),
    ),
  );
  return sets.map((set, i) => ({ ...set, prize: prizes?.[i] ?? [] }));
}

async function play(host: Host): Promise<void> {
  // Only the state is needed to play: what else is missing, the table does without.
  const game = await busy(host, async (me) => {
    const [state, sets = [], collection = { completion: [], completedCount: 0 }, config] = await Promise.all([
      me.ask(GoForItServer.getGameState),
      me.attempt(loadSets(me)),
      me.attempt(me.ask(GoForItServer.getCardCollection)),
      me.attempt(me.ask(GoForItServer.getAssetsConfig)),
    ]);
    return { state, sets, collection, assets: await loadAssets(me, config ?? { assetPrefix: '', cardIds: [], sets: [] }, state) };
  });
  if (game) await host.show(Go4ItTable, game);
}

const visits = perSession(() => ({ count: 0 }));
/** The lobby says it once in a session, when the player comes back from their first machine. */
async function tellOnce(host: Host): Promise<void> {
  if (++host.get(visits).count === 2) await host.ask(GoForIt.showLobbyIndication);
}

function goForIt(host: Host): void {
  const open = latest(host, (me, place: Host['place']) => play(me.at(place)));
  answer(GoForIt, {
    async open(asker) {
      if (placeOf(asker)?.isAlive) await open(asker.place);
      else log.error('ViewContext is null or dead!');
    },
    async showLobbyIndication(me) {
      const { gameOver } = await me.ask(GoForItServer.getGameState);
      if (gameOver || !(await showNotice(me, Indication, words(me, 'go4it_title'), words(me, 'go4it_waiting')))) return;
      await me.ask(GoForIt.open);
    },
  })(host);
}

export default feature({ always: [goForIt], lobby: [tellOnce] });
