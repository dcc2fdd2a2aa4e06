/** The card albums of both generations: their store, one look for all cards, and what others may ask. */

export * from './album.ts';
export { drawCard, showCardState, showSmallCard, SmallCard } from './card-view.ts';
export * from './contract.ts';
export { imageUrl } from './images.ts';
export { type CardType, cardTypes, type Package, type Receipt } from './server.ts';
export {
  absentCards,
  getAlbumsByCollection,
  getCollectionByAlbum,
  knownAlbums,
  loadActiveAlbum,
  loadAlbum,
  loadAlbums,
  refreshAlbums,
} from './store.ts';
