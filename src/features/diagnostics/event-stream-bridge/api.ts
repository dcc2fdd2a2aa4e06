import { event, request, topic } from '../../../runtime/bus.ts';

interface StoryPlace {
  readonly StepId: string;
  readonly MachineId: number;
  readonly GroupType: string;
  readonly ChapterIndex: number;
}

/** What the game measures of itself. */
export const Metrics = topic('GB.Metrics', {
  /** In ms, with what it was measured of. */
  measured: event<{ key: string; value: number; tags: Readonly<Record<string, string | number>> }>('Metric'),
  /** Something has happened once more. */
  counted: event<{ key: string; dataWithTags: readonly { tag: string; value: string }[] }>('DynamicClientCounterTracking'),
  storyStep: event<StoryPlace & { Time: number; Type: string }>('StoryStep'),
  storyChoice: event<StoryPlace & { SelectedChoice: number; TotalChoices: number }>('StoryChoice'),
  /** Something that the player did with a feature of a machine. */
  trackMachineFeature: request<{ machineFeatureName: string; machineId: number; data: string }, boolean>('MachineFeatureTracking', false),
  /** The player has paid so much money. */
  trackPayment: request<{ amount: number }>('TrackPayment'),
  /** Tells analytics what the scripts before the game have left for it. */
  trackRuntimeEvents: request('TrackRuntimeEvents'),
});
