/** What all games of heroes share: who has one, when it can be played, and how it begins. */

import { feature } from '../../framework/feature.ts';
import { answer } from '../../runtime/bus.ts';
import { clock } from '../../runtime/clock.ts';
import type { Host } from '../../runtime/host.ts';
import { live } from '../../runtime/live.ts';
import { Category, logger } from '../../runtime/log.ts';
import { type HeroGameConfig, HeroGames } from './api.ts';
import { type HeroGameInfo, HeroGameServer } from './server.ts';

const log = logger('HeroGames', Category.FEATURE);

/** Old as soon as the first game has cooled down. */
const infos = live(HeroGameServer.infos, {
  freshUntil: ({ games }) =>
    Math.min(...games.filter((game) => game.inCooldown && game.activationTime > clock.now()).map(({ activationTime }) => activationTime)),
});

function heroGameCore(host: Host): void {
  const configs: HeroGameConfig[] = [];
  const known = host.get(infos);
  const registered = (): readonly HeroGameInfo[] =>
    known.value.games.filter(({ heroId }) => configs.some((config) => config.heroId === heroId));
  const announce = () => host.publish(HeroGames.stateUpdated, registered());

  answer(HeroGames, {
    async register(_, { heroGameConfigs }) {
      const isFirst = configs.length === 0;
      configs.push(...heroGameConfigs);
      // Without a game nobody needs to know of them.
      if (isFirst && configs.length > 0) known.watch(host, announce);
      else if (known.isKnown) announce();
      await host.attempt(host.ask(infos));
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
        if (known.isKnown) host.start(() => known.refresh());
      }
    },
    async getInfo(me, { heroId }) {
      try {
        return (await me.ask(infos)).games.find((game) => game.heroId === heroId);
      } catch (error) {
        if (me.ended) throw error;
        log.warn('Failed GetHeroGameInfo: ', error);
        return undefined;
      }
    },
    getState: () => (known.isKnown && configs.length > 0 ? registered() : undefined),
  })(host);
}

export default feature({ always: [heroGameCore] });
