/** A ride that is won as a reward: the player collects it, and may play at once. */

import { feature, hasFlag } from '../../framework/feature.ts';
import { popup } from '../../framework/popups/popup.ts';
import { interrupt } from '../../framework/screen/interrupt.ts';
import { resolveTutorialService } from '../../framework/tutorial/progress.ts';
import { closes, counted, holder, IRemoteAssetsHandler, label } from '../../framework/views/view.ts';
import { answeredNow } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { reaches } from '../../runtime/observable.ts';
import { maybe, flag } from '../../runtime/record.ts';
import { words } from '../../runtime/words.ts';
import { getAdditionalData, rewardKind, type Sku, SkuId } from '../../store/rewards/api.ts';
import { HeroGames } from '../hero-games/api.ts';
import { Elevator } from './api.ts';
import { heroOf, loadExistingGames } from './games.ts';
import { hasNotBegun } from './model.ts';
import { ElevatorServer } from './server.ts';
import { castleRide } from './settings.ts';

const log = logger('Elevator', Category.FEATURE);
const assetsTag = 'MiniGame/Elevator';

export async function loadAssets(host: Host, tag: string): Promise<boolean> {
  const areLoaded = await host.wait(host.get(IRemoteAssetsHandler).request(tag));
  if (!areLoaded) log.error(`Assets with tag ${tag} weren't loaded`);
  return areLoaded;
}

/** The first time a hand points at the button. */
const collectAndPlay = (host: Host) => resolveTutorialService(host, 'elevator_collect_and_play', 'Local', 1);

export const TicketPopup = popup(
  'MiniGame/Elevator/Popups/sceneTicketPopup@.object',
  {
    line: label('bodyTxt'),
    finger: holder('finger'),
    play: counted(closes('playBtn', 'PLAY')),
    later: counted(closes('laterBtn', 'LATER')),
  },
  async (view, rides: number, host) => {
    view.line.text = words(host, rides > 1 ? 'elevator_tickets' : 'elevator_ticket', rides);
    view.finger.visible = await collectAndPlay(host).hasTutorial();
  },
);
TicketPopup.example = 1;

/** A ride that was bought to be played at once is opened by whoever has sold it. */
const isOffered = (sku: Sku) => getAdditionalData(sku, { openImmediately: maybe(flag) })?.openImmediately !== false;

async function countWaitingRides(host: Host): Promise<number> {
  const rides = await loadExistingGames(host, await heroOf(host));
  const states = await Promise.all(rides.map(({ gameId }) => host.ask(ElevatorServer.state, { gameId })));
  return states.filter(hasNotBegun).length;
}

/** Milliseconds that the server may need to give what was won. */
const deliveryMs = 2000;

async function offerRides(host: Host): Promise<void> {
  if ((await countWaitingRides(host)) === 0) await host.delay(deliveryMs);
  await interrupt(host, { rank: 'reward', in: ['LOBBY', 'GAME'] }, async (me) => {
    if (!(await loadAssets(me, assetsTag).catch(() => false))) return;
    const rides = await countWaitingRides(me); // they may have been played before this had its turn
    if (rides === 0 || (await me.show(TicketPopup, rides)) !== 'PLAY') return;
    await collectAndPlay(me).processStep(1);
    await me.ask(Elevator.start, { ...castleRide, activationSource: 'REWARD' });
  });
}

/** Where no lift stands beside the machines, rides that wait are offered again at each login. Recovery brings back those that have begun. */
async function offerWaitingRides(host: Host): Promise<void> {
  if (hasFlag(host, 'glimShowCastleMiniGame')) return;
  await reaches(host, answeredNow(host, HeroGames.getInfo), Boolean);
  if ((await countWaitingRides(host)) > 0) await offerRides(host);
}

export default feature({
  always: [
    offerWaitingRides,
    rewardKind(SkuId.ELEVATOR_GAME, {
      icon: () => 'Elevator/Widget/lift',
      process(session, skus) {
        session.publish(Elevator.won);
        if (skus.some(isOffered)) session.start(offerRides);
      },
    }),
  ],
});
