import { hasFlag } from '../../../framework/feature.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Ask, Host } from '../../../runtime/host.ts';
import { Category, logger } from '../../../runtime/log.ts';
import { int, maybe, type Of } from '../../../runtime/record.ts';
import { gameSettings } from '../../../runtime/server/game-settings.ts';
import type { ClanChestCycle } from '../clans/api.ts';

const log = logger('ClanChestsSettings', Category.FEATURE);

export interface ClanChestsSettings {
  /** Whole seconds before the end of a cycle in which nobody counts down any more; more than 0 unless the settings are `empty`. */
  readonly maxRemainingCycleTimeToHideTimerSec: number;
}
export const ClanChestsSettings = { empty: { maxRemainingCycleTimeToHideTimerSec: 0 } as ClanChestsSettings };

const ClanChestsSettingsForm = { clanschests: maybe({ maxRemainingCycleTimeToHideTimerSec: int }) };

export function buildClanChestsSettings(dto: Of<typeof ClanChestsSettingsForm> | undefined): ClanChestsSettings {
  const settings = dto?.clanschests;
  const isUsable = settings !== undefined && settings.maxRemainingCycleTimeToHideTimerSec > 0;
  if (isUsable) return settings;
  log.error(!dto ? 'dto is null.' : !settings ? 'dto.clanschests is null.' : 'maxRemainingCycleTimeToHideTimerSec is 0 or less.');
  return ClanChestsSettings.empty;
}
export const clanChestsSettings: Ask<void, ClanChestsSettings> = {
  ask: async (host) => buildClanChestsSettings(await host.ask(gameSettings('CLAN_CHESTS', ClanChestsSettingsForm))),
};

/** Whether the player may take their chests before the cycle is over, for gems. */
export const isRedeemEnabled = (host: Host): boolean => hasFlag(host, 'clanChestRedeemNow');
/** What the player reads of that offer now. Chests that have been bought stay so, also when the offer is switched off. */
export function redeemStatus(host: Host, { redeemOffer, cycleEndTimestampUtc: end }: ClanChestCycle): ClanChestCycle['redeemOffer'] {
  if (redeemOffer === 'BOUGHT') return redeemOffer;
  if (!isRedeemEnabled(host)) return 'NONE';
  return redeemOffer === 'ACTIVE' && end > 0 && clock.now() >= end ? 'ACTIVE_EXPIRED' : redeemOffer;
}
export const isNewBadgeEnabled = (host: Host): boolean => hasFlag(host, 'clanChestRedeemNowBadgeNew');
export const isHideOfferTimerEnabled = (host: Host): boolean => hasFlag(host, 'clanChestsHideOfferTimer');
