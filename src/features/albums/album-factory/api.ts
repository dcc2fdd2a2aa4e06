import { event, request, topic } from '../../../runtime/bus.ts';

export interface AlbumFactoryInfo {
  /** Rewards that wait to be taken. */
  readonly readyCount: number;
}

export const AlbumFactory = topic('TOPIC_GACHA_ENHANCER', {
  openProgress: request('OpenAlbumFactoryProgress'),
  /** It covers what is below it until it is closed. */
  opened: event('EVENT_OPENED'),
  closed: event('EVENT_CLOSED'),
  getInfo: request<void, AlbumFactoryInfo | undefined>('EVENT_GET_INFO'),
  updated: event<AlbumFactoryInfo>('EVENT_UPDATED'),
});
