/*
 * Shows five rows of a title and a value, fed from two sides. A callback registered in the
 * constructor samples the frame time and rewrites the three changing values when the meter has a
 * new rate; the names of the graphics and audio interfaces are written once, when the rows are
 * built. Rows exist only after a font has arrived, so values and masks set before that must not
 * fail.
 */
import type { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { assetName, registerProperties } from '../nodes/properties.ts';
import type { GlyphMap } from '../scenes/resources.ts';
import { plainStyle } from '../text/look-properties.ts';
import type { TextStyle } from '../text/style.ts';
import { TextNode } from '../text/text-node.ts';
import { SamplingMeter } from './sampling-meter.ts';

export const METRICS_TITLE = ['Frames a second: ', 'Draw calls: ', 'Triangles: ', 'Graphics: ', 'Audio: '] as const;
export const StatisticsRow = { FrameRate: 0, DrawCalls: 1, Triangles: 2, GraphicsApi: 3, AudioApi: 4 } as const;

/** Prints how the engine is doing, from its corner down. Nothing until it has a font. */
export class StatisticsOverlay extends SceneNode {
  /**
   * Five rows give 31, all bits set, so every row is shown at first.
   */
  #displayMask = 2 ** METRICS_TITLE.length - 1;
  #rows: { readonly title: TextNode; readonly data: TextNode }[] = [];
  #lineHeight = 0;

  constructor(game: Game) {
    super(game);
    this.blend = 'normal';
    const frames = new SamplingMeter(1000);
    this.animate(() => {
      if (!frames.sample(game.gameTime.elapsedTime)) return false;
      const { drawCallsCount, verticesCount } = game.stage.frameStatistic;
      this.setTextTo(StatisticsRow.FrameRate, frames.samplesPerInterval.toFixed(0));
      this.setTextTo(StatisticsRow.DrawCalls, String(drawCallsCount));
      // Three vertices count as one triangle, so 12 vertices print as 4.
      this.setTextTo(StatisticsRow.Triangles, String(verticesCount / 3));
      return false;
    });
  }

  /** A bit for each row that is shown. The others take no room. */
  get displayMask(): number {
    return this.#displayMask;
  }
  set displayMask(mask: number) {
    this.#displayMask = mask;
    let line = 0;
    for (const [row, { title, data }] of this.#rows.entries()) {
      title.hidden = data.hidden = !(mask & (1 << row));
      if (!title.hidden) title.y = data.y = this.#lineHeight * line++;
    }
  }

  initializeOutput(font: GlyphMap | TextStyle | undefined): void {
    if (!font) return;
    const look = 'glyphs' in font ? { style: plainStyle(''), details: { glyphMap: font } } : { style: font };
    // A font of pictures gives its line height in texture pixels, which the scale turns into
    // units. A style of size 20 gets lines of 25.
    this.#lineHeight = 'glyphs' in font ? font.lineHeight / font.picture.scale : font.size * 1.25;
    // A second font replaces the rows of the first instead of adding to them.
    this.disposeChildren();
    const line = (text: string, x: number) => {
      const node = Object.assign(new TextNode(this.game, look), { pivotX: 0, pivotY: 0, x });
      this.add(node);
      node.text = text;
      return node;
    };
    this.#rows = METRICS_TITLE.map((words) => {
      // A blank at the end of a line has no width.
      const title = line(words, 0);
      // Values start a quarter of a line after their own title, so they don't form a column.
      return { title, data: line('', title.width + this.#lineHeight / 4) };
    });
    // Not idle: the setter hides and places the rows that were just made.
    this.displayMask = this.#displayMask;
    this.setTextTo(StatisticsRow.GraphicsApi, this.game.apis.graphics);
    this.setTextTo(StatisticsRow.AudioApi, this.game.apis.audio);
  }

  setTextTo(row: number, text: string): void {
    // Before there is a font, or for a row that doesn't exist, the text is dropped.
    const data = this.#rows[row]?.data;
    if (data) data.text = text;
  }
}

registerProperties(StatisticsOverlay, {
  DisplayMask: ['INT', 'displayMask'],
  FontName: assetName((node, name) => node.initializeOutput(node.assets.glyphMap?.(name))),
  Style: { ...assetName((node, name) => node.initializeOutput(node.assets.style(name))), isAsset: false },
});
