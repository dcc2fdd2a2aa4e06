import type { Host } from '../../../runtime/host.ts';
import { updating } from '../../../runtime/live.ts';
import { flag } from '../../../runtime/record.ts';
import { saved } from '../../../runtime/settings.ts';
import { isMaintenance, type SeasonalChallengeItem } from './card.ts';
import { type HallOfFameInfo, isActivePromoChallenge } from './model.ts';
import { getDecoratedBundles } from './points.ts';
import { hallOfFameInfo, loadInfo } from './service.ts';
import { notificationStorage } from './storage.ts';

export interface ArenaModel {
  readonly info: HallOfFameInfo;
  readonly challenges: readonly SeasonalChallengeItem[];
}

const Seen = saved({ HallOfFameMachineTooltipShown: flag });
export const markMachineTooltipShown = (host: Host): void => void (host.get(Seen).HallOfFameMachineTooltipShown = true);

/** All that the arena shows, as the server knows it now. */
export async function buildArenaModel(host: Host): Promise<ArenaModel> {
  const load = loadInfo('SEASON_CHALLENGES', 'PROMO_CHALLENGES', 'MACHINE_CHALLENGES', 'ALL_TIME_CHALLENGES');
  const known = host.get(hallOfFameInfo);
  await host.ask(
    updating(hallOfFameInfo, load, (info) => info),
    {},
  );
  const { seasonChallenges } = known.value;
  const bundles = await getDecoratedBundles(
    host,
    seasonChallenges.map(({ bundleId }) => bundleId),
  );
  const wantsTooltip = !host.get(Seen).HallOfFameMachineTooltipShown;
  const firstOfMachine = wantsTooltip
    ? seasonChallenges.find(({ machineId, status }) => machineId > 0 && status === 'PROGRESS')
    : undefined;
  const challenges = seasonChallenges.map((model, i) => ({
    id: model.id,
    model,
    bundle: bundles[i] ?? [],
    isMaintenance: isMaintenance(host, model),
    showMachineTooltip: model === firstOfMachine,
  }));
  return { info: known.value, challenges };
}

/** The player has seen in the arena what is new or waits, so the tab no longer calls for them. */
export function markCountersShown(host: Host, items: readonly Pick<SeasonalChallengeItem, 'model'>[]): void {
  const storage = host.get(notificationStorage);
  for (const { model } of items)
    if (isActivePromoChallenge(model) || model.status === 'COMPLETED') storage.saveCounterShown(model.milestoneConfigId);
}
