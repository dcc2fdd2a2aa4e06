import { request, topic } from '../../../runtime/bus.ts';

/** What else there is to an album: how it is played, which cards have come, and the albums before it. */
export const AlbumMenu = topic('GB.AlbumMenu', { open: request<{ albumId: number; iteration?: number }>('OpenAlbumMenu') });
