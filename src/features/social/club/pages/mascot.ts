/** The club's mascot tells about the pages, each page once. */

import type { SceneNode } from '../../../../engine/nodes/node.ts';
import { build, holder, sceneView, states } from '../../../../framework/views/view.ts';
import type { Host } from '../../../../runtime/host.ts';
import { Category, logger } from '../../../../runtime/log.ts';
import { Observable, reaches } from '../../../../runtime/observable.ts';
import { flag } from '../../../../runtime/record.ts';
import { saved } from '../../../../runtime/settings.ts';
import { Signal } from '../../../../runtime/signal.ts';
import { play, wait } from '../../../../runtime/steps.ts';
import type { GlimClubArenaPage } from './arena-page.ts';
import type { ClubTutorialVideo } from './video-names.ts';

const log = logger('GlimClub', Category.FEATURE);
const pauseMs = 2000;

export const TutorialsShown = saved({
  glimClubWelcomeTutorialWasShown: flag,
  glimClubArenaBenefitsTutorialWasShown: flag,
  glimClubArenaLearnHowTutorialWasShown: flag,
});

const MascotVideo = (video: ClubTutorialVideo) =>
  sceneView(`GlimClub/Mascot/scene${video}.object`, { mascot: holder('mascotVideo'), video: states('video', 'still', 'play') });

/** Plays one scene of the mascot, which stays in the node until the host ends. */
export async function playMascot(host: Host, into: SceneNode, video: ClubTutorialVideo): Promise<void> {
  const view = await build(host, MascotVideo(video), into);
  view.video.state = 'still';
  await host.animate(play(view.video, 'play'));
}

const tutorials = {
  WELCOME: { name: 'welcome', setting: 'glimClubWelcomeTutorialWasShown', steps: ['WELCOME_CLUB'] },
  BENEFITS: {
    name: 'benefits',
    setting: 'glimClubArenaBenefitsTutorialWasShown',
    steps: ['FIRST_VIDEO', 'SECOND_VIDEO', 'LEARN_HOW', 'THIRD_VIDEO'],
  },
  LEARN_HOW: { name: 'LearnHow', setting: 'glimClubArenaLearnHowTutorialWasShown', steps: ['RULES', 'FOURTH_VIDEO'] },
} as const;
type Tutorial = keyof typeof tutorials;

export class GlimClubArenaTutorial {
  /** That page's button in the menu should blink. */
  readonly blinkArenaMenuItem = new Signal<GlimClubArenaPage>();
  readonly pageTutorialCompleted = new Signal();
  readonly #active = new Observable<Tutorial | undefined>(undefined);
  #run: Host | undefined;

  /** The still mascot shows while no video plays. */
  constructor(
    private readonly host: Host,
    private readonly videoContainer: SceneNode,
    private readonly stillContainer: SceneNode,
  ) {}

  /** New members are welcomed on the first page that they see. The next one tells about itself, if the player has not heard it. */
  async showTutorial(page: GlimClubArenaPage, inClub: boolean): Promise<void> {
    if (inClub && !this.#wasShown('WELCOME')) await this.#show('WELCOME');
    else await this.showPageTutorial(page);
  }

  async showPageTutorial(page: GlimClubArenaPage): Promise<void> {
    if (page === 'BENEFITS' || page === 'LEARN_HOW') await this.#show(page);
  }

  #wasShown = (tutorial: Tutorial): boolean => this.host.get(TutorialsShown)[tutorials[tutorial].setting];

  /** Waits until the one before is over. */
  async #show(tutorial: Tutorial): Promise<void> {
    if (this.#wasShown(tutorial) || this.#active.value === tutorial) return;
    await reaches(this.host, this.#active, (active) => active === undefined);
    this.#active.value = tutorial;
    await this.#play(tutorial);
  }

  /** Cut short, it counts as seen; so it does when the popup closes. */
  completeCurrentPageTutorial(): void {
    this.#run?.end();
  }

  async #play(tutorial: Tutorial): Promise<void> {
    const { name, steps, setting } = tutorials[tutorial];
    let isComplete = false;
    try {
      await this.host.run(async (me) => {
        this.#run = me;
        me.own(() => {
          if (!isComplete) log.debug(`GlimClub: GlimClubArena ${name} tutorial was canceled`);
          this.host.get(TutorialsShown)[setting] = true;
          this.#active.value = undefined;
          this.pageTutorialCompleted.emit();
        });
        for (const step of steps) {
          if (step === 'LEARN_HOW' || step === 'RULES') {
            await me.animate(wait(pauseMs));
            this.blinkArenaMenuItem.emit(step);
          } else await this.#playTutorialScene(me, step);
        }
        isComplete = true;
      });
    } catch (error) {
      if (!this.host.ended) log.debug(`GlimClub: GlimClubArena ${name} tutorial has failed`, error);
    }
  }

  #playTutorialScene(host: Host, video: ClubTutorialVideo): Promise<unknown> {
    return host.run(async (me) => {
      const show = (isPlaying: boolean) => {
        this.stillContainer.visible = !isPlaying;
        this.videoContainer.visible = isPlaying;
      };
      show(true);
      me.own(() => show(false));
      await playMascot(me, this.videoContainer, video);
    });
  }
}
