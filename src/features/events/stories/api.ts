/** Stories that are told beside the reels: people speak, and the player's choices lead on. */

import { event, request, topic } from '../../../runtime/bus.ts';

/** A choice that the player has made. */
export interface StoryChoiceEvent {
  readonly SelectedChoice: number;
  readonly TotalChoices: number;
  readonly StepId: string;
  readonly MachineId: number;
  readonly GroupType: string;
  readonly ChapterIndex: number;
}
/** How far the story is that a holder shows. */
export interface StoryProgress {
  readonly IsPostponed: boolean;
  readonly ChapterIndex: number;
  readonly FlamesAmount: number;
  readonly IsActive: boolean;
  readonly HolderId: string;
  readonly Progress: number;
  readonly Goal: number;
  readonly AssetId: string;
  readonly CharactersAssetId: string;
  readonly WatermarkAssetId: string;
  readonly Id: string;
  readonly CustomizationActions: readonly unknown[];
}

export const Stories = topic('GB.Stories', {
  /** Something is wrong with the story of the open machine: the player is told, and it ends. */
  stop: event('StopStories'),
  stopped: event('StoriesStopped'),
  isCutSceneInProgress: request<void, boolean>('IsStoryCutSceneInProgress', false),
  choiceMade: event<StoryChoiceEvent>('StoryChoiceMade'),
  progressChanged: event<StoryProgress>('StoryProgressChanged'),
  /** The player wants to go on with a step that they have put off. */
  resume: event('ResumeStory'),
});
