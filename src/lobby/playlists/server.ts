import { live } from '../../runtime/live.ts';
import { flag, int, list, must, num, type Of, text } from '../../runtime/record.ts';
import { get, server } from '../../runtime/server.ts';

const Playlist = {
  id: must(text),
  machineIds: list(int),
  /** Of its dynamic asset: playlistName, playlistDescription, playlistTextColor, coverBackground, coverContent. */
  assetId: text,
  clientInfo: { expanded: flag, displayNumbers: flag, shouldDisplayExpiration: flag },
  /** 0 for no end. */
  expirationTsMillis: num,
};
export type Playlist = Of<typeof Playlist>;

export const PlaylistsServer = server('stage_data:playlists_server_path', {
  playlists: get('playlists', {}, { guid: text, lists: list(Playlist) }),
});

export const playlists = live(PlaylistsServer.playlists, {
  isNone: ({ lists }) => lists.length === 0,
  freshUntil: ({ lists }) => Math.min(...lists.map(({ expirationTsMillis }) => expirationTsMillis || Infinity)),
});
