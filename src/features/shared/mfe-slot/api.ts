import type { LaunchSource } from '../../../lobby/api.ts';
import { request, topic } from '../../../runtime/bus.ts';
import { int, must, type Of, text } from '../../../runtime/record.ts';
import { message } from '../../../runtime/server.ts';

/** A machine that is opened for the player by an offer or a gift, not from the hall. Its status is "FINISHED" once its win waits. */
const MfeSlotData = { guid: text, machineId: must(int), slotStatus: text, featureType: text };
export type MfeSlotData = Of<typeof MfeSlotData>;
export const MfeSlotMessage = message('mfeSlot', MfeSlotData);

export interface MfeSlotStart {
  readonly data: MfeSlotData | undefined;
  readonly launchSource: LaunchSource;
  readonly launchSourceAdditionalId?: string;
}

/** Both answer when the player has left the machine. Only one is played at a time. */
export const MfeSlot = topic('GB.MfeSlot', {
  tryStart: request<MfeSlotStart, { canCollect: boolean }>('TryStartMFESlot', { canCollect: false }),
  collectFromGcp: request<{ machineId: number }, { canCollect: boolean }>('CollectFromGcp', { canCollect: false }),
});
