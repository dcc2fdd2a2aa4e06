/**
 * The card albums of both generations, for everybody: their store, and what others may ask. Features that draw cards
 * themselves find that in `kit/api.ts`.
 */

export * from './album.ts';
export * from './album-widgets.ts';
export * from './contract.ts';
export { CardHistoryServer, type CardType, cardTypes, Receipt } from './server.ts';
export {
  getAlbumsByCollection,
  getCollectionByAlbum,
  knownAlbums,
  loadActiveAlbum,
  loadAlbum,
  loadAlbums,
  refreshAlbums,
} from './store.ts';
