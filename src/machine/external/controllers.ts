import { Game } from '../../engine/game/game.ts';
import { holdNotices } from '../../framework/screen/hold-notices.ts';
import type { Host } from '../../runtime/host.ts';
import { Observable, stateSwitch } from '../../runtime/observable.ts';
import { SharableMachine } from './api.ts';
import type { SharableBottomPanel } from './bottom-panel.ts';
import type { MachineContainer } from './container.ts';
import type { MachineInput } from './input.ts';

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

/** No notice covers the machine's pay table. It goes with the next tap on its button or on the machine, and with the next spin. */
export function sharablePayTable(
  host: Host,
  sdk: Sdk,
  { spinStateUpdated }: Pick<SharableBottomPanel, 'spinStateUpdated'>,
  input: Pick<MachineInput, 'events'>,
): void {
  const isOpen = new Observable(false);
  host.on(SharableMachine.showPayTable, () => {
    sdk.dispatch('MACHINE', 'SHOW_PAYTABLES');
    isOpen.value = !isOpen.value;
  });
  for (const closes of [spinStateUpdated, input.events.POINTER_UP]) host.on<unknown>(closes, () => void (isOpen.value = false));
  stateSwitch(host, isOpen, (me, isThere) => isThere && holdNotices(me));
}

export function sharableLogs(host: Host, sdk: Sdk): void {
  host.on(SharableMachine.sendLogs, () => sdk.sendLogs('LOGS_REQUESTED'));
}
