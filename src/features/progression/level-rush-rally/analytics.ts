import type { Host } from '../../../runtime/host.ts';
import { logEvent } from '../../../runtime/server.ts';
import { rally } from './state.ts';

type RallyEvent =
  | 'LEVEL_RUSH_RALLY_CLICK_QUIT_RALLY_IN_QUIT_NOW_SCREEN'
  | 'LEVEL_RUSH_RALLY_CLICK_PLAY_ON_IN_QUIT_NOW_SCREEN'
  | 'LEVEL_RUSH_RALLY_PROMO_SHOWN';

/** Tells what the player has done, with the run in play, or else the last one. */
export function logRallyEvent(host: Host, event: RallyEvent): void {
  const { current, completed } = host.get(rally).value;
  const run = current ?? completed;
  logEvent(host, event, {
    challenge_id: run?.challengeId ?? '',
    challenge_config_id: run?.challengeConfigId ?? '',
    milestone_id: String(run?.currentMilestone.index ?? ''),
  });
}
