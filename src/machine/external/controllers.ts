import { Game } from '../../engine/game/game.ts';
import type { Host } from '../../runtime/host.ts';
import { SharableMachine } from './api.ts';
import type { MachineContainer } from './container.ts';

type Sdk = Pick<MachineContainer, 'dispatch' | 'sendLogs'>;

/** The machine makes its own sounds, and falls silent with the game. */
export function sharableSound(host: Host, sdk: Sdk): void {
  const { sounds } = host.get(Game);
  let isMuted = false; // as every machine begins
  const update = () => {
    if (sounds.isMuted === isMuted) return;
    isMuted = sounds.isMuted;
    sdk.dispatch('MACHINE', isMuted ? 'MUTE' : 'UNMUTE');
  };
  host.on(sounds.changed, update);
  update();
}

export function sharablePayTable(host: Host, sdk: Sdk): void {
  host.on(SharableMachine.showPayTable, () => sdk.dispatch('MACHINE', 'SHOW_PAYTABLES'));
}

export function sharableLogs(host: Host, sdk: Sdk): void {
  host.on(SharableMachine.sendLogs, () => sdk.sendLogs('LOGS_REQUESTED'));
}
