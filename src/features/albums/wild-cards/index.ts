/** Wild cards: each becomes a card of the album that the player chooses. */

import { feature } from '../../../framework/feature.ts';
import { interrupt } from '../../../framework/screen/interrupt.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { showTimer, timerParts } from '../../../framework/views/kit-views.ts';
import { build, button, fetchAssets, sceneView } from '../../../framework/views/view.ts';
import { isHomeScreenAppOnIOS } from '../../../net/client-types.ts';
import { IGameSession } from '../../../net/session.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { int, or } from '../../../runtime/record.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { config } from '../../../runtime/settings.ts';
import { rewardKind } from '../../../store/rewards/api.ts';
import { AlbumPluginsOutlet, albumWidget, GlimCards } from '../glim-cards/api.ts';
import { wildCardPicture, WildCards } from './api.ts';
import { hasLostChoices, openWildCards, settleLostChoices } from './apply.ts';
import { activeWildCards, followWildCards, refreshWildCards } from './wild-cards.ts';

const Delays = config({ WILD_CARD_APPLY_ASSETS_CACHE_DELAY_MS: or(int, 10_000) });
const isPwaIOS = (host: Host) => isHomeScreenAppOnIOS(host.scope.find(IGameSession)?.clientType);

async function cacheApplyScreen(host: Host): Promise<void> {
  if (isPwaIOS(host)) return;
  await host.delay(host.get(Delays).WILD_CARD_APPLY_ASSETS_CACHE_DELAY_MS);
  await fetchAssets(host, 'WildCard/ApplyScreen');
}
function cacheWhatFollows(host: Host): void {
  if (isPwaIOS(host)) return;
  host.on(WildCards.applyScreenOpened, async () => {
    for (const tag of ['WildCard/Confirm', 'WildCard/Added', 'WildCard/Expiration', 'WildCard/Info']) await fetchAssets(host, tag);
  });
}

const Plugin = sceneView('WildCard/Plugin/sceneWildCardPlugin.object', { ...timerParts, open: button('wildCardBtn') });
/** In the open album, while the player has one: how long it waits for them. */
async function albumPlugin(host: Host, into: Parameters<typeof build>[2]): Promise<void> {
  const view = await build(host, Plugin, into);
  let timing: Host | undefined;
  const show = () => {
    timing?.end();
    const ends = activeWildCards(host).map(({ expiration }) => expiration);
    view.open.visible = ends.length > 0;
    if (ends.length > 0) showTimer((timing = host.child()), view, Math.min(...ends));
  };
  host.on(GlimCards.wildCardsCountChanged, show);
  host.on(view.open.tapped, () => openWildCards(host));
  show();
}

export default feature({
  always: [
    answer(GlimCards, { getWildCardsCount: (host) => activeWildCards(host).length, openWildCards }),
    answer(WildCards, { getActive: activeWildCards, refresh: async (host) => void (await refreshWildCards(host)) }),
    rewardKind(SkuId.WILD_CARD, { process: (session) => refreshWildCards(session) }),
    fill(AlbumPluginsOutlet, albumPlugin),
    albumWidget({
      type: 'WILD_CARDS',
      title: 'wild_title',
      picture: wildCardPicture({ type: 'any' }),
      waiting: (host) => activeWildCards(host).length || undefined,
      open: (host) => openWildCards(host),
    }),
    cacheWhatFollows,
    followWildCards,
  ],
  lobby: [cacheApplyScreen, (host) => hasLostChoices(host) && interrupt(host, { rank: 'recovery' }, settleLostChoices)],
});
