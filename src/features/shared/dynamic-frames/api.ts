import { type Outlet, outlet } from '../../../framework/screen/outlets.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';

export interface FramePlaylist {
  readonly id: string;
  readonly machines: readonly number[];
}

export const DynamicFrames = topic('GB.DynamicFrame', {
  /** The frames that have machines. */
  playlists: request<void, { lists: readonly FramePlaylist[] }>('GetDynamicFramePlaylists', { lists: [] }),
  recentlyPlayed: request<void, FramePlaylist | undefined>('GetRecentlyPlayedPlaylist'),
  /** The time of a frame that shows it is up. It stays in the hall. */
  expired: event<{ id: string }>('DynamicFrameExpired'),
});

export interface DynamicFrameJackpotRecord {
  readonly jackpotConfigId: string;
  readonly contentIds: readonly number[];
  readonly assetId: string;
}
/** Of the jackpot frames that stand in the hall now. */
export const dynamicJackpotInfo = perSession(() => new Observable<readonly DynamicFrameJackpotRecord[]>([]));

/** In the header of that jackpot's frame, 260 by 44. */
export const frameJackpotOutlet = (jackpotConfigId: string): Outlet => outlet(`frameJackpot ${jackpotConfigId}`);
