import { Game } from '../engine/game/game.ts';
import type { Host } from '../runtime/host.ts';
import { logEvent } from '../runtime/server.ts';
import { type BonusGameStartData, RunningGame } from './api.ts';

/** What the player does in a running game besides playing: reading its rules, and switching sounds. */
export function watchPlayer(host: Host, { type, guid }: BonusGameStartData): void {
  const log = (name: string) => logEvent(host, name, { bonusType: type, bonusId: guid, filter: 'BUSINESS_MONITORING' });
  host.on(RunningGame.infoPageOpened, () => log('bonusInfoPageOpenedEvent'));
  const { sounds } = host.get(Game);
  let { isMuted } = sounds;
  host.on(sounds.changed, () => {
    if (isMuted === sounds.isMuted) return;
    ({ isMuted } = sounds);
    log(isMuted ? 'soundDuringBonusWasTurnedOffEvent' : 'soundDuringBonusWasTurnedOnEvent');
  });
}
