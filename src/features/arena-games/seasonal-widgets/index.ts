import { feature, hasFlag } from '../../../framework/feature.ts';
import { showTip } from '../../../framework/toolkit/tooltip.ts';
import { build } from '../../../framework/views/view.ts';
import type { Content } from '../../../framework/widgets/widget.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import type { FeatureId } from '../../../runtime/server/flags.ts';
import { words } from '../../../runtime/words.ts';
import { gameTiles, type TileGame } from '../kit/api.ts';
import { Towers } from '../towers/api.ts';
import { seasonalWidget } from './controller.ts';
import { looks, type SeasonalLook, seasonalView } from './views.ts';

const log = logger('SeasonalWidget', Category.FEATURE);

/** These open by themselves only with a flag of their own. */
const autoOpenFlags: Readonly<Record<string, FeatureId>> = { TOWERS: 'TowersAutoOpen' };

const tileOf =
  (look: SeasonalLook) =>
  (tile: TileGame): Content =>
  async (host, into) => {
    const view = await build(host, look.scene, into);
    const { game } = tile;
    const needed = autoOpenFlags[game.id];
    const openArena = await seasonalWidget(host, {
      ...tile,
      view: seasonalView(host, view, tile, look),
      opensByItself: needed === undefined || hasFlag(host, needed),
    });
    host.on(view.open.tapped, openArena);
    if (game.id === 'TOWERS')
      host.on(Towers.towerSnatched, () => void host.start((me) => showTip(me, view.open, words(me, 'seasonal_snatched'), 3500)));
  };

/** In machines some games have a tile of their own. */
function showSeasonalTiles(host: Host): void {
  const tiles = host.get(gameTiles);
  const before = tiles.value;
  tiles.value = { ...before, ...Object.fromEntries(Object.entries(looks).map(([id, look]) => [id, tileOf(look)])) };
  host.own(() => void (tiles.value = before));
}

export default feature({
  always: [() => log.info('Your feature [SeasonalWidget] is started successfully!')],
  game: [showSeasonalTiles],
});
