import type { Host } from '../../../runtime/host.ts';
import { perSession } from '../../../runtime/host.ts';
import { Observable } from '../../../runtime/observable.ts';
import { flag, int, type Of, or, reader } from '../../../runtime/record.ts';
import { safe } from '../../../runtime/server.ts';
import { GameSettingsServer } from '../../../runtime/server/game-settings.ts';
import { log } from './state.ts';

const Settings = {
  /** Below so many percent a mission counts as hardly begun, and the clan's tab reminds of it. */
  tabTooltipProgressPercent: or(int, 50),
  tabBonusMissionTooltipProgressPercent: or(int, 50),
  /** The page opens by itself when the clan has reached this milestone. */
  triggerArenaOnMilestonesReached: or(int, 0),
  /** From so few missing badges on, and so late, the player reads that they are almost there. */
  triggerAlmostThereBadgesAmount: or(int, 20),
  triggerAlmostThereTimeToEnd: or(int, 86_400_000),
  triggerClaimWhatYoursOffer: or(flag, true),
  tabMissionCompletionTooltipEnabled: or(flag, true),
};
export type ClanGoSettings = Of<typeof Settings>;
const usual: ClanGoSettings = reader(Settings)({});

/** What the operators have set; nothing until they have been asked. */
export const clanGoSettings = perSession(() => new Observable<ClanGoSettings | undefined>(undefined));

/** Once in each session. Without an answer the usual values count. */
export async function loadSettings(host: Host): Promise<void> {
  let chosen = usual;
  try {
    const answer = await host.ask(safe(GameSettingsServer.read), { key: 'CLAN_GO' });
    if (answer.isSuccess) chosen = reader(Settings)(answer.data.settings, 'CLAN_GO');
    else log.warn('settingsResponse.Status is not success. result default model.');
  } catch (error) {
    if (host.ended) throw error;
    log.error('Error during getGameSettings', error);
  }
  host.get(clanGoSettings).value = chosen;
}
