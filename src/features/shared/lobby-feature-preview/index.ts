import { feature } from '../../../framework/feature.ts';
import { hallItems } from '../../../lobby/hall/api.ts';
import { type Host, perSession } from '../../../runtime/host.ts';
import { stateSwitch } from '../../../runtime/observable.ts';
import { list, text } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import { featurePreviews } from './api.ts';
import { getItemOrder, isKnownItem } from './order.ts';
import { purchaseBarPreview } from './purchase-bar.ts';

const OrderSettings = gameSettings('LOBBY_FEATURES_ORDER', { lobbyGamesArenaFeaturesOrdering: list({ itemId: text }) });

/** As last read, for when the settings can't be. */
const known = perSession(() => ({ itemIds: [] as string[] }));

function placePreviews(lobby: Host): void {
  // Once a visit: the previews that are there must not go while it is asked for again.
  let asked: ReturnType<typeof OrderSettings.ask> | undefined;
  stateSwitch(lobby, lobby.get(featurePreviews), async (host, previews) => {
    if (previews.length === 0) return;
    const order = host.get(known);
    const entries = (await host.wait((asked ??= lobby.ask(OrderSettings))))?.lobbyGamesArenaFeaturesOrdering ?? [];
    if (entries.some(({ itemId }) => isKnownItem(itemId))) order.itemIds = entries.map(({ itemId }) => itemId);
    for (const { type, show } of previews)
      host.get(hallItems).put(host, { id: `preview ${type}`, kind: 'FeatureView', priority: getItemOrder(type, order.itemIds), show });
  });
}

export default feature({ lobby: [placePreviews, purchaseBarPreview] });
