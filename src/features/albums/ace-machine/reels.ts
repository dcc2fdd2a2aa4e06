/** Drums with icons that run down past a window. */

import { curves } from '../../../engine/actions/easing.ts';
import { settle } from '../../../engine/layout/layout.ts';
import { byHand, type SceneNode } from '../../../engine/nodes/node.ts';
import { SpriteNode } from '../../../engine/nodes/sprite.ts';
import type { Picture } from '../../../engine/render/texture.ts';
import { Pictures } from '../../../framework/views/pictures.ts';
import { build, holder, sceneView } from '../../../framework/views/view.ts';
import { type Host, IFrames } from '../../../runtime/host.ts';
import { range } from '../../../runtime/numbers.ts';
import { type Step, tween } from '../../../runtime/steps.ts';
import { generalIcon, type Icons, imageNameOf } from './prizes.ts';
import type { AceMachineState } from './server.ts';

const Reel = sceneView('AceMachine/MainScreen/Reel/sceneReel.object', { strip: holder('reelStrip') });

/** For a server that doesn't name what is on its reels. */
const usualIcons = ['coins', 'spade', 'gems', 'pile', 'club', 'pack', 'diamond', 'sack', 'heart'];
const iconsOn = ({ icons }: AceMachineState['configuration']['reels'][number]) => (icons.length > 0 ? icons : usualIcons);

/** Icons that are seen at most, with those that come and go at the edges. */
const seen = 5;
/** Icons a second while it runs. */
const pace = 16;
/** Icons that still pass after the answer. */
const lastIcons = 9;

class ReelView {
  readonly #icons: readonly SpriteNode[];
  /** Of the icon on the line; it counts down as the drum runs. */
  #at = 0;
  #running: Host | undefined;

  constructor(
    private readonly host: Host,
    private readonly strip: SceneNode,
    private readonly pictures: readonly (Picture | undefined)[],
  ) {
    this.#icons = range(seen).map(() => {
      const icon = Object.assign(new SpriteNode(strip.game), { layout: byHand });
      strip.add(icon);
      return icon;
    });
    settle(strip.game); // it has just come, and must know its size
    this.#draw();
  }

  #draw(): void {
    const [count, size] = [this.pictures.length || 1, this.strip.width || 150];
    const first = Math.floor(this.#at);
    this.#icons.forEach((icon, i) => {
      const place = first + i - Math.floor(seen / 2) + 1;
      const shown = this.pictures[((place % count) + count) % count];
      if (icon.shown !== shown) icon.shown = shown;
      const [width, height] = shown?.size ?? [1, 1];
      const scale = (size * 0.86) / Math.max(width, height);
      icon.place(this.strip.width / 2, this.strip.height / 2 + (place - this.#at) * size, width, height, scale);
    });
  }

  run(): void {
    this.#running?.end();
    const me = (this.#running = this.host.child());
    me.on(me.get(IFrames), (ms) => {
      this.#at -= (Math.min(ms, 50) / 1000) * pace;
      this.#draw();
    });
  }
  /** Lasts until this icon rests on the line. */
  stopAt(icon: number): Step {
    return () => {
      this.#running?.end();
      this.#running = undefined;
      const [from, count] = [this.#at, this.pictures.length || 1];
      const least = Math.floor(from) - lastIcons;
      const target = least - ((((least - icon) % count) + count) % count);
      return tween(
        ((from - target) / pace) * 1900,
        (part) => {
          this.#at = from + (target - from) * part;
          this.#draw();
        },
        curves.out,
      );
    };
  }
}

interface AceMachineReels {
  readonly reelViews: readonly ReelView[];
}
const load = (host: Host, address: string) => host.attempt(host.get(Pictures).get(address, host));
const pictureOf = async (host: Host, name: string, icons: Icons) => (await load(host, icons(imageNameOf(name)))) ?? load(host, generalIcon);
export async function loadReelPictures(host: Host, { configuration: { reels } }: AceMachineState, icons: Icons): Promise<void> {
  const names = new Set(reels.flatMap(iconsOn));
  await Promise.all([...names].map((name) => pictureOf(host, name, icons)));
}
/** One for each reel of the machine, in its order. */
export async function createReels(
  host: Host,
  into: SceneNode,
  { configuration: { reels } }: AceMachineState,
  icons: Icons,
): Promise<AceMachineReels> {
  into.disposeChildren(); // of a first try that has failed
  const reelViews: ReelView[] = [];
  for (const reel of reels) {
    const pictures = await Promise.all(iconsOn(reel).map((name) => pictureOf(host, name, icons)));
    reelViews.push(new ReelView(host, (await build(host, Reel, into)).strip, pictures));
  }
  return { reelViews };
}
