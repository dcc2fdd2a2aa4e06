import type { Disposable } from '../../runtime/signal.ts';
import type { Game } from '../game/game.ts';
import { byHand, SceneNode } from '../nodes/node.ts';
import { assetName, choice, registerProperties } from '../nodes/properties.ts';
import { SpriteNode } from '../nodes/sprite.ts';
import type { Glide } from './glide.ts';
import type { ScrollViewNode } from './scroll-view.ts';

/** Shows along its longer side which part of a list or area is seen.   */
export class ScrollBarNode extends SceneNode {
  /** Both pictures lie; in an upright bar the track is turned, with the thumb in it. */
  readonly track: SpriteNode;
  readonly thumb: SpriteNode;
  /** What it shows. A `source` keeps them up to date. */
  contentPosition = 0;
  pageSize = 0;
  contentSize = 0;
  /** Units: how long the thumb is at least, and the track; with 0, as long as the bar. */
  minDefaultVirtualPageSize = 32;
  virtualContentSize = 0;
  /** Unless said, that of its longer side. */
  direction: 'horizontal' | 'vertical' | undefined;
  /** A `fixed` thumb always has its least length, a `proportional` one shows how much is seen. */
  strategy: 'fixed' | 'proportional' = 'proportional';
  /** Whether it is seen where there is nothing to scroll. */
  style: 'whenNeeded' | 'always' = 'whenNeeded';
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
    this.#following = source && this.life.own(source.scrolled.add(() => this.update()));
    this.update();
  }

  protected override resized(): void {
    this.update();
  }

  update(): void {
    const { width, height } = this;
    const isUpright = this.direction ? this.direction === 'vertical' : height > width;
    if (this.#source) {
      const { position = 0, view = 0, limit = 0 } = this.#source.glideAlong(Number(isUpright)) ?? {};
      [this.contentPosition, this.pageSize, this.contentSize] = [position, view, view + limit];
    }
    const shown = { position: this.contentPosition, view: this.pageSize, limit: this.contentSize - this.pageSize };
    this.track.visible = shown.limit > 0 || this.style === 'always';
    if (!this.track.visible) return;
    const [long, thick] = [this.virtualContentSize || (isUpright ? height : width), isUpright ? width : height];
    const [start, length] = thumbOf(this.strategy === 'fixed' ? { ...shown, view: 0 } : shown, long, this.minDefaultVirtualPageSize);
    this.track.angle = isUpright ? 90 : 0;
    this.track.place(width / 2, height / 2, long, thick);
    this.thumb.place(start + length / 2, thick / 2, length, thick);
  }
}

/**
 * `view` is the length that is seen, and `limit` how far it can be moved. What is pulled beyond an end counts as content, so the
 * thumb shrinks there instead of leaving its track.
 */
export function thumbOf(
  { position, limit, view }: Pick<Glide, 'position' | 'limit' | 'view'>,
  track: number,
  shortest: number,
): [start: number, length: number] {
  const way = Math.max(limit, position) - Math.min(0, position);
  const length = Math.min(track, Math.max(shortest, (track * view) / (way + view || 1)));
  return [((track - length) * Math.max(0, position)) / (way || 1), length];
}

registerProperties(
  ScrollBarNode,
  {
    SpriteName: assetName((bar, name) => (bar.thumb.shown = bar.assets.picture(name))),
    TrackName: assetName((bar, name) => (bar.track.shown = bar.assets.picture(name))),
    Direction: choice('direction', [undefined, 'horizontal', 'vertical']),
    Strategy: choice('strategy', ['fixed', 'proportional']),
    Style: choice('style', ['whenNeeded', 'always']),
    ContentPosition: ['FLOAT', 'contentPosition'],
    PageSize: ['FLOAT', 'pageSize'],
    ContentSize: ['FLOAT', 'contentSize'],
    MinDefaultVirtPageSize: ['FLOAT', 'minDefaultVirtualPageSize'],
    VirtualContentSize: ['FLOAT', 'virtualContentSize'],
  },
  (bar) => bar.update(),
);
