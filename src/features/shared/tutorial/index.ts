import { feature, hasFlag } from '../../../framework/feature.ts';
import { playVideo } from '../../../framework/toolkit/video.ts';
import { RemoteTutorials } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { answer } from '../../../runtime/bus.ts';
import { type Host, Session } from '../../../runtime/host.ts';
import { insist } from '../../../runtime/insist.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { tooLong } from '../../../runtime/too-long.ts';
import { ON_BOARDING, tutorialRule, Tutorials } from './api.ts';
import { firstTimeTutorial } from './first-time.ts';
import { knownTutorials } from './server.ts';
import { filterAvailableSteps, hasTutorial, isAvailable, progressOf, record } from './service.ts';
import { unlockFeatures } from './unlock-features.ts';

/** Milliseconds: what isn't known by then is not explained this time. The answer counts when it comes. */
const patience = 3000;
const hasSoon = (host: Host, tutorialType: string): Promise<boolean> =>
  host.get(knownTutorials).isKnown
    ? hasTutorial(host, tutorialType)
    : Promise.race([hasTutorial(host, tutorialType), host.next(tooLong(patience)).then(() => false)]);

const retrieveTutorials = async (host: Host) => void (await host.get(knownTutorials).refresh());

const commands = answer(Tutorials, {
  has: hasSoon,
  isAnyAvailable: (host, types) => types.some((type) => isAvailable(host, type)),
  show: (host, { tutorialType, steps }) => tutorial(host, tutorialType, 'Remote', steps),
  async proceed(host, { tutorialType, token }) {
    await record(host, { tutorialType, isCompleted: true });
    if (!token?.aborted) await retrieveTutorials(host);
  },
  openVideo: async (host, video) => void (await playVideo(host, video)),
  filterSteps: filterAvailableSteps,
  processStep: async (host, step) => void (await record(host, step)),
  update: retrieveTutorials,
});

/** A player who sits before a dimmed screen must not wait for the server, which may pay something for it. */
const recordMeanwhile: (...args: Parameters<typeof record>) => void = (host, progress) =>
  void insist(host.get(Session), (session) => record(session, progress));

const progress = answer(RemoteTutorials, {
  hasTutorial: (host, { tutorialType }) => hasSoon(host, tutorialType),
  getActiveStep: async (host, { tutorialType }) => (await progressOf(host, tutorialType)).position,
  processStep: (host, { tutorialType, position, stepsCount }) =>
    recordMeanwhile(host, { tutorialType, position, isCompleted: position >= stepsCount }),
  skipTutorial: (host, { tutorialType }) => recordMeanwhile(host, { tutorialType, isCompleted: true }),
});

const onboardingRule = tutorialRule({
  types: [ON_BOARDING],
  isAvailable: (host) => hasFlag(host, segments.ON_BOARDING_TUTORIAL),
});

export default feature({ always: [onboardingRule, commands, progress], lobby: [firstTimeTutorial], game: [unlockFeatures] });
