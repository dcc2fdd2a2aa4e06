/** Options, messages and bonuses as tiles of a grid: `showTile(host, node, tile, events)`. */
export * from './tile.ts';
export { showTile, TileEvents, TileMessages } from './tile-view.ts';
