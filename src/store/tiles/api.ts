/** Options, messages and bonuses as tiles of a grid: `showTile(host, node, tile, events)`. */
export * from './tile.ts';
export { showTile, TileConfig, TileEvents, TileMessages } from './tile-view.ts';
