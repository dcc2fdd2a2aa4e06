import { hasFlag } from '../../../framework/feature.ts';
import { isMachineIdle } from '../../../framework/machine-activity.ts';
import { games, Lobby } from '../../../lobby/api.ts';
import { addToQueueAndWait } from '../../../lobby/notifications/api.ts';
import { Machines } from '../../../machine/api.ts';
import { isServed } from '../../../runtime/bus.ts';
import type { Host } from '../../../runtime/host.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { LevelUp } from './api.ts';

/** A toast for each machine that opens at this level. Its button leads there, once the spin is over. */
export async function offerUnlockedMachines(host: Host, level: number): Promise<void> {
  if (isServed(host, LevelUp.isMachineUnlockedSuppressed) && (await host.ask(LevelUp.isMachineUnlockedSuppressed))) return;
  if (!hasFlag(host, segments.MACHINE_UNLOCKED_NOTIFICATION)) return;
  for (const { gameId: machineId, isClassicRoom, canOpen } of host.get(games).findByUnlockLevel(level)) {
    if (isClassicRoom || !canOpen) continue;
    if ((await addToQueueAndWait(host, { type: 'MACHINE_UNLOCKED', additionalData: { machineId } })) !== 'BUTTON_CLICKED') continue;
    if (!host.get(isMachineIdle).value) await host.choice({ spun: Machines.spinEnded, rests: host.get(isMachineIdle).changed });
    return void (await host.ask(Lobby.launch, { machineId, launchSource: 'MACHINE_UNLOCKED' }));
  }
}
