import { feature } from '../../../framework/feature.ts';
import { fill } from '../../../framework/screen/outlets.ts';
import { answer } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { words } from '../../../runtime/words.ts';
import { rewardKind, SkuId } from '../../../store/rewards/api.ts';
import { missionsItem } from '../../progression/missions-center/api.ts';
import { albumWidget, PackShelfOutlet } from '../glim-cards/api.ts';
import { AlbumFactory } from './api.ts';
import { dailyPackSubscription } from './daily-pack.ts';
import { factoryState, infoOf, openProgress } from './factory.ts';
import { dailyPackConfigOf } from './model.ts';
import { progressHeader } from './progress-header.ts';

const icon = 'Enhancer/Icon/press';

const inGallery = albumWidget({
  type: 'ALBUM_FACTORY',
  title: 'factory_title',
  picture: icon,
  async waiting(host) {
    const state = await host.attempt(host.ask(factoryState));
    return state && infoOf(state).readyCount;
  },
  open: openProgress,
});

/** While something lies on the belt, the missions lead there. */
const mission = missionsItem(factoryState, (state, host) => {
  if (!state || infoOf(state).readyCount === 0) return undefined;
  return {
    id: 'ALBUM_FACTORY',
    title: words(host, 'factory_title'),
    description: words(host, 'factory_mission'),
    prize: icon,
    isReady: true,
    checkIt: (me: Host) => openProgress(me),
  };
});

const tellOthers = (host: Host) => {
  host.on(host.get(factoryState).changed, (state) => state && host.publish(AlbumFactory.updated, infoOf(state)));
  return host.attempt(host.ask(factoryState));
};

export default feature({
  always: [
    answer(AlbumFactory, {
      openProgress,
      async getInfo(host) {
        const state = await host.ask(factoryState);
        return state && infoOf(state);
      },
    }),
    inGallery,
    fill(PackShelfOutlet, progressHeader),
    mission,
    tellOthers,
    dailyPackSubscription,
    rewardKind(SkuId.DAILY_PACK, { icon: () => 'Enhancer/Icon/daily-pack', iconAsset: dailyPackConfigOf }),
  ],
});
