import { defined } from '../../../runtime/defined.ts';
import { days } from '../../../runtime/durations.ts';
import type { Host } from '../../../runtime/host.ts';
import { live } from '../../../runtime/live.ts';
import { type Field, flag, int, lenient, list, type Of, reader } from '../../../runtime/record.ts';
import { safe } from '../../../runtime/server.ts';
import { GameSettingsServer } from '../../../runtime/server/game-settings.ts';
import { log } from './state.ts';

/** One milestone, several, or true for each. */
const Milestones: Field<readonly number[] | boolean> = (raw, at) => {
  if (Array.isArray(raw)) return list(int)(raw, at);
  return /^\d+$/.test(String(raw)) ? [Number(raw)] : flag(raw, at);
};

/** Each is read by itself: one that makes no sense has its usual value, and the others count. */
const Settings = {
  /** Below so many percent a mission counts as hardly begun, and the clan's tab reminds of it. */
  tabTooltipProgressPercent: lenient(int),
  tabBonusMissionTooltipProgressPercent: lenient(int),
  /** The page opens by itself when the clan reaches these. */
  triggerArenaOnMilestonesReached: lenient(Milestones),
  /** From so few missing badges on, and so late, the player reads that they are almost there. */
  triggerAlmostThereBadgesAmount: lenient(int),
  triggerAlmostThereTimeToEnd: lenient(int),
  triggerClaimWhatYoursOffer: lenient(flag),
  tabMissionCompletionTooltipEnabled: lenient(flag),
};
type Told = Of<typeof Settings>;
type ClanGoSettings = { readonly [K in keyof Told]: NonNullable<Told[K]> };
const usual: ClanGoSettings = {
  tabTooltipProgressPercent: 50,
  tabBonusMissionTooltipProgressPercent: 50,
  triggerArenaOnMilestonesReached: false,
  triggerAlmostThereBadgesAmount: 20,
  triggerAlmostThereTimeToEnd: days(1),
  triggerClaimWhatYoursOffer: true,
  tabMissionCompletionTooltipEnabled: true,
};
export const readSettings = (raw: unknown): ClanGoSettings => ({ ...usual, ...defined(reader(Settings)(raw, 'CLAN_GO')) });

/** What the operators have set. Without an answer the usual values count, until somebody asks again. */
export const clanGoSettings = live({
  async ask(host: Host): Promise<ClanGoSettings> {
    try {
      const answer = await host.ask(safe(GameSettingsServer.read), { key: 'CLAN_GO' });
      if (answer.isSuccess) return readSettings(answer.data.settings);
      log.warn('settingsResponse.Status is not success. result default model.');
    } catch (error) {
      if (host.ended) throw error;
      log.error('Error during getGameSettings', error);
    }
    return usual;
  },
});
