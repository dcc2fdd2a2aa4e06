import { Modules } from '../../../framework/feature.ts';
import { Promotions } from '../../../lobby/top-bar/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { userBonuses } from '../../../store/user-bonuses/api.ts';
import { Clans } from '../../clans/clans/api.ts';
import { Boosters } from '../../shared/boosters/api.ts';
import type { LevelMapReward, LevelMapRewardType } from './model.ts';
import type { MilestoneArt } from './theme.ts';

const log = logger('LevelMapFreePiggyRewardCollector', Category.FEATURE);

interface MilestoneKind {
  /** Its picture in widget, road and popups; the texts are `levelMap_<art>`, `…Line`. */
  readonly art: MilestoneArt;
  /** What follows once its rewards are collected. */
  readonly afterCollection?: (host: Host, rewards: readonly LevelMapReward[]) => unknown;
}

const boosterGifts: ReadonlySet<string> = new Set([SkuId.MEGA_BONANZA, SkuId.PIPVAULT]);

export const milestoneKinds: Readonly<Record<LevelMapRewardType, MilestoneKind>> = {
  OPEN_MACHINES: { art: 'openMachines' },
  DIDOROVO: { art: 'didorovo' },
  COINS: { art: 'coins' },
  OPEN_PIGGY: { art: 'openPiggy', afterCollection: (host) => host.ask(Modules.activate, ['piggyBankV2']) },
  FREE_PIGGY: {
    art: 'freePiggy',
    afterCollection: (_, rewards) =>
      log.info(`After collection flow: free piggy rewards skus are: ${rewards.map(({ skuId }) => skuId).join(',')}.`),
  },
  OPEN_ALBUM: { art: 'openAlbum', afterCollection: (host) => host.ask(Modules.activate, [segments.COLLECTIBLES]) },
  GAME_CRAZE: { art: 'gameCraze', afterCollection: (host) => host.attempt(host.get(userBonuses).refresh()) },
  DOUBLE_XP: {
    art: 'doubleXp',
    afterCollection: (host) => isServed(host, Promotions.update) && host.ask(Promotions.update, { isForced: false }),
  },
  OPEN_CLANS: {
    art: 'openClans',
    async afterCollection(host) {
      await host.ask(Modules.activate, [segments.CLANS, segments.WALL]);
      await host.ask(Clans.openArena, { activationSource: 'LevelMap' });
    },
  },
  GEMS: { art: 'gems' },
  CLUB_POINTS: { art: 'clubPoints' },
  SURPRISE_GIFT: {
    art: 'surpriseGift',
    afterCollection: (host, [first]) =>
      first && boosterGifts.has(first.skuId) && isServed(host, Boosters.getActiveBoosters) && host.ask(Boosters.getActiveBoosters),
  },
  FINISH_MAP: { art: 'finishMap' },
};
