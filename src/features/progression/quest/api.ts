import { event, topic } from '../../../runtime/bus.ts';

export const Quest = topic('GB.Quest', {
  open: event('OpenQuest'),
  openDifficultyScreen: event('OpenQuestDifficultyScreen'),
  openCurrentMachine: event('OpenQuestCurrentMachine'),
});
