/** The bonus that comes every few hours, in all its kinds. */

import { request, topic } from '../../runtime/bus.ts';
import type { Host } from '../../runtime/host.ts';
import { Ended } from '../../runtime/life.ts';
import { live } from '../../runtime/live.ts';
import type { BonusType } from '../../runtime/server/kinds.ts';
import { playerGrew } from '../../runtime/wallet.ts';
import { BonusChanged, daysToLotto, type TimeBonusInfo, TimeBonusServer } from './server.ts';
import { type Builders, type Built, resultBuilders, settingsBuilders } from './settings.ts';

export { BonusChanged, daysToLotto };
export type { TimeBonusInfo };
export { LottoBall, LottoBoosts } from './settings.ts';

/** `host.get(timeBonusInfo).value` is that of the last fetch, `.refresh()` fetches. */
export const timeBonusInfo = live(TimeBonusServer.info, {
  follow(now, session) {
    session.on(session.get(playerGrew), () => now.renew()); // the lobby shows it at once
  },
});

export const TimeBonuses = topic('GB.TimeBonuses', {
  currentBonus: request<{ fromCache?: boolean }, TimeBonusInfo['currentBonus'] | undefined>('GetCurrentBonus'),
});

const built = <B extends Builders, T extends BonusType>(builders: B, type: T, raw: unknown) =>
  (builders[type] ? builders[type](raw) : raw) as Built<B, T>;

export const getSettingsUnsafe = async <T extends BonusType>(host: Host, bonusTypeId: T, configurationId = -1) =>
  built(settingsBuilders, bonusTypeId, await host.ask(TimeBonusServer.settings, { bonusTypeId, configurationId }));

/** Of several configurations, by their ids. */
export async function getBatchSettings<T extends BonusType>(
  host: Host,
  bonusTypeId: T,
  configurations: readonly { readonly configurationId: number; readonly promotionTag: string | undefined }[],
): Promise<ReadonlyMap<number, Built<typeof settingsBuilders, T>>> {
  const answer = await host.ask(TimeBonusServer.batchSettings, { bonusTypeId, configurations: [...configurations] });
  return new Map(
    answer.configurations.map(({ configurationId, settings }) => [configurationId, built(settingsBuilders, bonusTypeId, settings)]),
  );
}

export const processBonusUnSafe = async <T extends BonusType>(host: Host, bonusTypeId: T) =>
  built(resultBuilders, bonusTypeId, await host.ask(TimeBonusServer.process, { bonusTypeId }));

/** Gives nothing where its twin fails. */
export const getSettings = <T extends BonusType>(host: Host, type: T, configurationId = -1) =>
  getSettingsUnsafe(host, type, configurationId).catch((error: unknown) => {
    if (error instanceof Ended) throw error;
    return void host.report(error);
  });
