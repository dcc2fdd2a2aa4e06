import { event, request, topic } from '../../runtime/bus.ts';

/** The player has got a booster: whoever keeps the active ones reads them anew. */
export const BoosterRewards = topic('BOOSTERS', { refresh: request('RefreshBoosters') });

export const CardRewards = topic('GLIM_CARDS', { miniGameReceived: event('MiniGameReceived') });

export const PachinkoRewards = topic('GB.PachinkoRewards', {
  /** A text of JSON with the `boardId` that opens at once. */
  open: request<string>('OpenPachinkoBoard'),
  received: event<{ boardId: number; openImmediately: boolean }>('PachinkoBoardReceived'),
});
