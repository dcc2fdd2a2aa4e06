import { feature } from '../../../framework/feature.ts';
import { InAppActions } from '../../../lobby/actions/api.ts';
import { at, clock } from '../../../runtime/clock.ts';
import { minutes } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { putMission } from '../missions-center/api.ts';
import { MissionsMonetizationChanged, MissionsMonetizationServer } from './server.ts';

/** The missions center, among the places for which operators plan offers. */
const placementId = 13;

const loadItems = {
  ask: async (host: Host) => (await host.ask(MissionsMonetizationServer.items, { placementId })).items,
};
const offers = live(loadItems, {
  movedByPurchases: true,
  freshUntil: () => clock.now() + minutes(5),
  follow: (now, session) => session.on(MissionsMonetizationChanged, ({ items }) => now.set(items)),
});
type Offer = Awaited<ReturnType<typeof loadItems.ask>>[number];

async function openInApp(host: Host, { id, inAppId }: Offer): Promise<void> {
  host.start((me) => me.ask(MissionsMonetizationServer.processed, { id, activationType: 'UserAction' }));
  await host.ask(InAppActions.open, { inAppId, isForced: true });
}

function createMissionsItem(host: Host, offer: Offer): void {
  const { id, assetId, expirationTime } = offer;
  if (expirationTime <= clock.now()) return;
  const item = host.child();
  const art = (assetName: string) => ({ assetId, assetName });
  putMission(item, {
    id,
    title: art('title_text_box'),
    description: art('description_text_box'),
    prize: art('prize_image'),
    widget: art('content_url'),
    background: art('background_image'),
    until: expirationTime,
    checkIt: (me) => openInApp(me, offer),
  });
  item.on(at(expirationTime), () => {
    host.start((me) => me.ask(MissionsMonetizationServer.processed, { id, activationType: 'Auto' }));
    item.end();
  });
}

/** Offers of the operators stand among the missions, each until its time is up. */
function offerMissions(host: Host): Promise<unknown> {
  stateSwitch(host, host.get(offers), (me, all) => all.forEach((offer) => createMissionsItem(me, offer)));
  return host.ask(offers);
}

export default feature({ always: [offerMissions] });
