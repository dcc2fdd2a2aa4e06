import type { VideoSource } from '../../../framework/toolkit/video.ts';
import type { TutorialStep } from '../../../framework/tutorial/tutorial.ts';
import { event, request, topic } from '../../../runtime/bus.ts';
import { type Flow, type Host, perSession } from '../../../runtime/host.ts';
import { OwnedList } from '../../../runtime/observable.ts';

/** The tutorial that a new player gets in their first minutes. */
export const ON_BOARDING = 'ON_BOARDING';

/** One step of a tutorial on the server. Its `position` counts from 1. */
export interface RemoteStep {
  readonly tutorialType: string;
  readonly position: number;
}

/**
 * For a tutorial of a feature's own making: ask `has`, show it, then `proceed`. Lists of steps are played by `tutorial(…)`, which
 * asks for its progress under the same name: those requests are `RemoteTutorials`.
 */
export const Tutorials = topic('TUTORIAL', {
  /** Whether it may be shown now: the rules allow it, and the player has not finished it. */
  has: request<string, boolean>('HasTutorial', false),
  /** Whether the rules allow any of these. */
  isAnyAvailable: request<readonly string[], boolean>('AnyTutorialAvailable', false),
  /** Plays what is left of it, and answers whether there was anything. */
  show: request<{ tutorialType: string; steps: readonly TutorialStep[] }, boolean>('ShowTutorial', false),
  /** The player has seen it. With an aborted `token` the list of tutorials is not read again. */
  proceed: request<{ tutorialType: string; token?: AbortSignal }>('ProccedTutorial'),
  openVideo: request<VideoSource>('OpenVideoTutorial'),
  /** Those of the steps that are still to be shown, in their order. */
  filterSteps: request<{ steps: readonly RemoteStep[] }, { steps: readonly RemoteStep[] }>('FilterAvailableTutorialSteps', { steps: [] }),
  processStep: request<RemoteStep>('ProcessTutorialStep'),
  update: request('UpdateTutorialsData'),

  /** With the position of the step. */
  showChallengesTooltip: event<number>('SHOW_CHALLENGES_TOOLTIP_TUTORIAL'),
  challengesTooltipClaimed: event('CLAIM_CHALLENGES_TOOLTIP_TUTORIAL'),
  galleryClosed: event('GalleryTutorialClosed'),
});

export interface TutorialRule {
  /** Those that it binds; all unless said. */
  readonly types?: readonly string[];
  readonly isAvailable: (host: Host, tutorialType: string) => boolean;
}
export const tutorialRules = perSession(() => new OwnedList<TutorialRule>());

/** `always: [tutorialRule({ types: ['QUEST'], isAvailable: (host) => hasQuest(host) })]` */
export const tutorialRule =
  (rule: TutorialRule): Flow =>
  (host) =>
    host.get(tutorialRules).add(host, rule);

/** The challenges show three tooltips by themselves, each until the player claims it. */
export const challengesTooltipSteps: readonly TutorialStep[] = [1, 2, 3].map((position) => ({
  fade: false,
  run(host) {
    const claimed = host.next(Tutorials.challengesTooltipClaimed); // the answer may come while we still publish
    host.publish(Tutorials.showChallengesTooltip, position);
    return claimed;
  },
}));

/** The gallery shows its own pages. */
export const galleryStep: TutorialStep = { fade: false, until: Tutorials.galleryClosed };
