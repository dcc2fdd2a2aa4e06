import { feature, hasFlag } from '../../../framework/feature.ts';
import { build } from '../../../framework/views/view.ts';
import type { Content } from '../../../framework/widgets/widget.ts';
import type { Host } from '../../../runtime/host.ts';
import type { FeatureId } from '../../../runtime/server/flags.ts';
import { gameTiles, type TileGame } from '../kit/api.ts';
import { Towers } from '../towers/api.ts';
import { seasonalWidget } from './controller.ts';
import { looks, type SeasonalLook, seasonalTile } from './views.ts';

/** These open by themselves only with a flag of their own. */
const autoOpenFlags: Readonly<Record<string, FeatureId>> = { TOWERS: 'TowersAutoOpen' };

/** Follows the game for as long as the player is in a machine, whether its tile is in view or not. */
const tileOf =
  (look: SeasonalLook) =>
  (host: Host, tile: TileGame): Content => {
    const { game } = tile;
    const needed = autoOpenFlags[game.id];
    const view = seasonalTile(host, tile, look);
    const openArena = seasonalWidget(host, { ...tile, view, opensByItself: needed === undefined || hasFlag(host, needed) });
    if (game.id === 'TOWERS') host.on(Towers.towerSnatched, () => void host.start((me) => view.showTip(me, 'seasonal_snatched')));
    return async (me, into) => {
      const parts = await build(me, look.scene, into);
      view.lend(me, parts);
      me.on(parts.open.tapped, openArena);
    };
  };

/** In machines some games have a tile of their own. */
function showSeasonalTiles(host: Host): void {
  const tiles = host.get(gameTiles);
  const before = tiles.value;
  tiles.value = { ...before, ...Object.fromEntries(Object.entries(looks).map(([id, look]) => [id, tileOf(look)])) };
  host.own(() => void (tiles.value = before));
}

export default feature({ game: [showSeasonalTiles] });
