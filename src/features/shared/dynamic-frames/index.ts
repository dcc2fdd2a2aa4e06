import { feature } from '../../../framework/feature.ts';
import { answer } from '../../../runtime/bus.ts';
import { DynamicFrames } from './api.ts';
import { placeFrames } from './placing.ts';
import { type Frame, frames, machinesOf } from './server.ts';

const playlistOf = (frame: Frame) => ({ id: frame.id, machines: machinesOf(frame) });

export default feature({
  always: [
    answer(DynamicFrames, {
      playlists: async (host) => ({ lists: (await host.ask(frames)).frames.map(playlistOf).filter(({ machines }) => machines.length > 0) }),
      async recentlyPlayed(host) {
        const frame = (await host.ask(frames)).frames.find(({ sourceType }) => sourceType === 'RECENTLY_PLAYED');
        return frame && playlistOf(frame);
      },
    }),
  ],
  lobby: [placeFrames, (host) => host.get(frames).isKnown && host.get(frames).refresh()], // the player has been to other machines since
});
