import type { StretchDirection, StretchMode } from '../nodes/stretch.ts';
import { type Color, type Size, type Vector2D, WHITE } from '../nodes/values.ts';
import type { Brush } from '../render/quads.ts';
import { mix } from '../render/stage.ts';
import type { Picture } from '../render/texture.ts';
import type { GlyphMap } from '../scenes/resources.ts';
import type { Piece, Setting } from './setting.ts';
import type { TextStyle } from './style.ts';
import type { Typefaces } from './typeface.ts';

export const MAX_SUB_LAYERS_COUNTS = 3;

export interface Stroke {
  /** `Normal` is the letter itself, whatever the radius says. */
  readonly mode?: 'Normal' | 'Stroke';
  /** `OutLine` is the letter with the ring around it, `Border` that ring alone. */
  readonly strokeType?: 'OutLine' | 'Border';
  /** Units by which the letter grows. */
  readonly strokeRadius?: number;
}
export interface SubLayer extends Stroke {
  readonly position?: Vector2D;
  readonly color?: Color;
}

/** What few texts need. Those without it don't pay for it. Lengths are units. */
export interface TextDetails extends Stroke {
  /** A font of pictures instead of the style's. */
  readonly glyphMap?: GlyphMap | undefined;
  /** More letters are left out, unless this is 0. */
  readonly maxLength?: number;
  /** Shown while the text is empty. */
  readonly watermark?: string;
  readonly watermarkColor?: Color;
  /** With false, the node's `format` is left aside. */
  readonly enableFormatter?: boolean;
  readonly letterSpacing?: number;
  readonly lineSpacing?: number;
  readonly useKerning?: boolean;
  /** With false, a letter takes as much room as its picture is wide. */
  readonly useAdvance?: boolean;
  /** Whether lines are broken between words, as usual, or after any letter. */
  readonly tokenizer?: 'words' | 'letters';
  /** Lines are broken at this width, if that isn't 0, instead of that of the box. */
  readonly formatBounds?: Size;
  /** Instead of `shrink`. */
  readonly stretchMode?: StretchMode;
  readonly stretchDirection?: StretchDirection;
  /** Lines that were broken reach from edge to edge; all lines are spread from top to bottom. */
  readonly horizontalJustify?: boolean;
  readonly verticalJustify?: boolean;
  readonly horizontalClip?: boolean;
  readonly verticalClip?: boolean;
  readonly bold?: boolean;
  /** So many layers are drawn, from below. */
  readonly activeLayersCount?: number;
  /** Above 0, the letters have this many white layers with a stroke each, instead of those of their style. */
  readonly subLayersCount?: number;
  /** From below. */
  readonly subLayers?: readonly (SubLayer | undefined)[];
}

const stroked = new Map<string, TextStyle>();
function strokedStyle(font: TextStyle['font'], radius: number, isHollow: boolean): TextStyle {
  const width = Math.round(Math.min(radius, 0.5) * 200) / 100; // few sizes, also when it is animated
  const key = `${font} ${width} ${isHollow}`;
  return (
    stroked.get(key) ??
    stroked.set(key, { font, size: 20, face: '#fff', ...(width > 0 && { outline: { color: '#fff', width, isHollow } }) }).get(key)!
  );
}

/** The pictures of a letter from below, where the details give it other ones than its style. */
export function strokesOf(details: TextDetails, { font }: TextStyle, fontSize: number, size: number, typefaces: Typefaces) {
  const { subLayersCount = 0, subLayers = [], bold } = details;
  if (!(subLayersCount > 0 || details.mode === 'Stroke' || bold)) return undefined;
  const strokes =
    subLayersCount > 0 ? Array.from({ length: Math.min(subLayersCount, MAX_SUB_LAYERS_COUNTS) }, (_, i) => subLayers[i] ?? {}) : [details];
  const faces = strokes.map(({ mode, strokeType, strokeRadius = 0 }: Stroke) =>
    typefaces.get(
      strokedStyle(
        font,
        (mode === 'Stroke' ? strokeRadius / fontSize : 0) + (bold ? 0.02 : 0),
        mode === 'Stroke' && strokeType === 'Border',
      ),
      size,
    ),
  );
  return ({ text, pictures }: Piece) => (text === undefined ? pictures : faces.flatMap((face) => face.glyph(text).pictures.slice(0, 1)));
}

/** Paints a text that has been set, layer by layer. A pixel is `unit` wide and high. */
export function paintInDetail(
  brush: Brush,
  { placed, count }: Setting,
  unit: Vector2D,
  { activeLayersCount = Infinity, subLayers = [] }: TextDetails,
  tint: Color,
  picturesOf = (piece: Piece): readonly Picture[] => piece.pictures,
): void {
  const letters = placed.slice(0, count).map((letter) => ({ ...letter, pictures: picturesOf(letter.piece) }));
  const layers = Math.max(0, ...letters.map(({ pictures }) => pictures.length));
  brush.expect(count * layers);
  for (let layer = 0; layer < Math.min(layers, activeLayersCount); layer++) {
    const { position = { x: 0, y: 0 }, color: own = WHITE } = subLayers[layer] ?? {};
    for (const { piece, pictures, x, y, color } of letters) {
      const picture = pictures[layer - layers + pictures.length];
      if (!picture?.size[0]) continue; // blanks may have a frame without extent
      const [width, height] = [picture.size[0] * piece.scale * unit.x, picture.size[1] * piece.scale * unit.y];
      const [left, top] = [Math.round(x) * unit.x + position.x, Math.round(y + piece.top) * unit.y + position.y];
      brush.stretched(picture, left, top, width, height, mix(mix(own | 0, tint | 0), layer === layers - 1 ? color | 0 : -1));
    }
  }
}
