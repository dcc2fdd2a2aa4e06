import type { SceneNode } from '../../engine/nodes/node.ts';
import { states, type View } from '../../framework/views/view.ts';
import type { Host } from '../../runtime/host.ts';
import { range } from '../../runtime/numbers.ts';
import { par, play, wait } from '../../runtime/steps.ts';
import type { ShowImage } from './assets.ts';
import { iconState, type ReelsConfiguration, wildIcon, wildIconsType } from './model.ts';

const positions = 5;
/** Milliseconds between the stop of each reel and what follows. */
const stopDelays = [260, 420, 500] as const;

const reel = (i: number) => states(`reel${i}`, 'still', 'loop', 'loop2', 'stop');
export const reelParts = { reel0: reel(0), reel1: reel(1), reel2: reel(2), reelSound: states('reelSound', 'on', 'off') };

interface Turning {
  isStopping: boolean;
  ended: Promise<void>;
}

export class Reels {
  /** As the server calls what turns on them. */
  type = '';
  readonly #reels;
  #turning: readonly Turning[] = [];

  constructor(
    private readonly host: Host,
    private readonly view: View<typeof reelParts>,
    private readonly showImage: ShowImage,
  ) {
    this.#reels = [view.reel0, view.reel1, view.reel2];
  }

  setReel(configuration: ReelsConfiguration): void {
    for (const position of range(positions))
      for (const [i, reel] of this.#reels.entries()) {
        const container = this.#container(reel, position);
        const id = configuration[i]?.[position];
        if (!container || id === undefined) continue;
        const picture = container.find('iconPicture');
        if (picture) this.showImage(iconState(id), picture);
        container.state = iconState(id);
        const wild = container.find('wildMark');
        if (wild) wild.visible = this.type === wildIconsType && id === wildIcon;
      }
  }

  start(): void {
    this.view.reelSound.state = 'on';
    this.#turning = this.#reels.map((reel) => {
      const turning = { isStopping: false, ended: Promise.resolve() };
      const turn = async () => {
        for (let i = 0; !turning.isStopping; i++) await this.host.animate(par(play(reel, i % 2 ? 'loop2' : 'loop'), wait(1))); // at least a frame
      };
      turning.ended = turn();
      turning.ended.catch(() => {}); // the screen has closed while they turned
      return turning;
    });
  }

  /** One after the other, each where its loop ends: only there its first icon stands on the line. */
  async stopReels(): Promise<void> {
    for (const [i, turning] of this.#turning.entries()) {
      turning.isStopping = true;
      await this.host.wait(turning.ended);
      this.#reels[i]!.state = 'stop';
      if (i === this.#reels.length - 1) this.view.reelSound.state = 'off';
      await this.host.animate(wait(stopDelays[i]!));
    }
  }

  animateWin3JP(): void {
    for (const reel of this.#reels) {
      const jackpot = this.#container(reel, 0)?.find('iconJp');
      if (jackpot) jackpot.state = 'start_anim_jp';
    }
  }

  #container = (reel: SceneNode, position: number) => reel.find(`IconCont${position}`);
}
