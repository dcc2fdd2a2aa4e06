import type { Disposable } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { byHand, SceneNode } from '../nodes/node.ts';
import { assetName, registerProperties } from '../nodes/properties.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import type { Glide } from './glide.ts';
import type { ScrollViewNode } from './scroll-view.ts';

/** Units. */
const shortest = 32;

/** Shows along its longer side which part of a list or area is seen. Where there is nothing to scroll it shows nothing. */
export class ScrollBarNode extends SceneNode {
  /** Both pictures lie; in an upright bar the track is turned, with the thumb in it. */
  readonly track: SpriteNode;
  readonly thumb: SpriteNode;
  #source: ScrollViewNode | undefined;
  #following: Disposable | undefined;

  constructor(game: Game) {
    super(game);
    this.track = Object.assign(new SpriteNode(game), { layout: byHand, visible: false });
    this.thumb = Object.assign(new SpriteNode(game), { layout: byHand });
    this.track.add(this.thumb);
    this.add(this.track);
  }

  get source(): ScrollViewNode | undefined {
    return this.#source;
  }
  set source(source: ScrollViewNode | undefined) {
    this.#following?.dispose();
    this.#source = source;
    this.#following = source && this.life.own(source.scrolled.add(() => this.resized()));
    this.resized();
  }

  protected override resized(): void {
    const { width, height } = this;
    const [long, thick] = [Math.max(width, height), Math.min(width, height)];
    const glide = this.#source?.glideAlong(Number(height > width));
    this.track.visible = Boolean(glide?.limit);
    if (!glide?.limit) return;
    const [start, length] = thumbOf(glide, long);
    this.track.angle = height > width ? 90 : 0;
    this.track.place(width / 2, height / 2, long, thick);
    this.thumb.place(start + length / 2, thick / 2, length, thick);
  }
}

/** What is pulled beyond an end counts as content, so the thumb shrinks there instead of leaving its track. */
export function thumbOf(
  { position, limit, view }: Pick<Glide, 'position' | 'limit' | 'view'>,
  track: number,
): [start: number, length: number] {
  const way = Math.max(limit, position) - Math.min(0, position);
  const length = Math.min(track, Math.max(shortest, (track * view) / (way + view)));
  return [((track - length) * Math.max(0, position)) / way, length];
}

registerProperties(ScrollBarNode, {
  SpriteName: assetName((bar, name) => (bar.thumb.shown = bar.assets.picture(name))),
  TrackName: assetName((bar, name) => (bar.track.shown = bar.assets.picture(name))),
});
