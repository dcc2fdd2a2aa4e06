/** The card albums of both generations: their store, one look for all cards, and what others may ask. */

export * from './album.ts';
export * from './contract.ts';
export { type CardType, cardTypes, type Package, type Receipt } from './server.ts';
export { absentCards, getAlbumsByCollection, getCollectionByAlbum, knownAlbums, loadActiveAlbum, loadAlbum, loadAlbums } from './store.ts';
