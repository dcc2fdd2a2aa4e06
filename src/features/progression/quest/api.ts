import { event, request, topic } from '../../../runtime/bus.ts';

export type QuestAvailability = { readonly available: false } | { readonly available: true; readonly expiration: number };

/** A season's path of islands. On each, missions are played on quest editions of machines. */
export const Quest = topic('GB.Quest', {
  open: event('OpenQuest'),
  /** Opens where the next island's difficulty is chosen. */
  openDifficultyScreen: event('OpenQuestDifficultyScreen'),
  openCurrentMachine: event('OpenQuestCurrentMachine'),
  /** Whether the player has a quest now, and when its season ends. */
  availability: request<void, QuestAvailability>('GetQuestAvailability', { available: false }),
});
