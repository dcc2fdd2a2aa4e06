/** What all games of heroes share: who has one, when it can be played, and how it begins. */

import { GlimCards } from '../../features/albums/glim-cards/api.ts';
import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type HeroGameConfig, HeroGames } from './api.ts';
import { InfoCache } from './info-cache.ts';
import { type HeroGameInfo, HeroGameServer } from './server.ts';

const log = logger('HeroGames', Category.FEATURE);

function heroGameCore(host: Host): void {
  const configs: HeroGameConfig[] = [];
  const infos = new InfoCache(host);
  const registered = (): readonly HeroGameInfo[] | undefined =>
    infos.known?.filter(({ heroId }) => configs.some((config) => config.heroId === heroId));
  const announce = () => {
    const games = registered();
    if (games) host.publish(HeroGames.stateUpdated, games);
  };
  // New cards can bring a hero.
  host.on(GlimCards.cardsChanged, () => infos.expire());

  answer(HeroGames, {
    async register(_, { heroGameConfigs }) {
      if (heroGameConfigs.length === 0) return;
      // Without a game nobody needs to know of them.
      if (configs.length === 0) host.on(infos.changed, announce);
      configs.push(...heroGameConfigs);
      announce();
      await infos.refresh();
    },
    async activate(me, { heroId }) {
      try {
        return await me.ask(HeroGameServer.activate, { heroId });
      } catch (error) {
        if (me.ended) throw error;
        log.warn('Failed HeroActivation: ', error);
        return undefined;
      } finally {
        // A lost answer may have counted, too.
        host.start(() => infos.expire());
      }
    },
    async getInfo(me, { heroId }) {
      try {
        return (await me.wait(infos.read())).find((game) => game.heroId === heroId);
      } catch (error) {
        if (me.ended) throw error;
        log.warn('Failed GetHeroGameInfo: ', error);
        return undefined;
      }
    },
    getState: () => (configs.length > 0 ? registered() : undefined),
  })(host);
}

export default feature({ always: [heroGameCore] });
