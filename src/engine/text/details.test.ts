import { expect, test } from 'vitest';
import { Game } from '../game/game.ts';
import type { Value } from '../nodes/values.ts';
import type { Brush } from '../render/quads.ts';
import { type Picture, pictureOf, Texture } from '../render/texture.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { byKind, scene } from '../scenes/source.ts';

/** Letters are 8 by 10 and go on by 10. Each lies in the texture at its code; "b" has a second layer below that. */
const frame = (id: number, sourceY = 0) => ({
  id,
  sourceX: id,
  sourceY,
  sourceWidth: 8,
  sourceHeight: 10,
  offsetX: 0,
  offsetY: 0,
  xAdvance: 10,
});
/**
 * The blank has an advance of 10 but no width, so it moves what follows and paints nothing. The
 * two Hebrew letters have codes beyond the texture's width and lie at 100 and 101 instead, so they
 * are reported as "d" and "e".
 */
const font = {
  picture: 'font',
  lineHeight: 10,
  frames: [
    ...[...'.0125'].map((sign) => frame(sign.charCodeAt(0))),
    frame(97),
    frame(98),
    frame(98, 10),
    frame(99),
    { ...frame(32), sourceWidth: 0 },
    { ...frame(0x5d0), sourceX: 100 },
    { ...frame(0x5d1), sourceX: 101 },
  ],
};

/** What a text paints in a box of 60 by 40. */
function painted(properties: Record<string, Value>): string {
  // Wide enough for the places used, and high enough for two layers of 10.
  const texture = new Texture({ width: 128, height: 20, data: null });
  const game = Object.assign(new Game(), { content: { picture: () => pictureOf(texture), translate: String } });
  // The case's own properties come last and so win over the alignment.
  const source = byKind('text', { font, properties: { HAlignment: 0, VAlignment: 0, ...properties } });
  const text = new SceneFile(compileScene(scene('text', source)), 'text').create(game as never);
  text.boxSize = { width: 60, height: 40 };
  const seen: string[] = [];
  const stretched = ({ at }: Picture, x: number, y: number, width: number, height: number, color: number) => {
    const size = width === 8 && height === 10 ? '' : ` ${width}×${height}`;
    // Turns the horizontal place back into a letter; an apostrophe marks the lower row, where the
    // second layer of "b" lies.
    const name = String.fromCharCode(at[0]) + (at[1] ? "'" : '');
    // The number holds alpha, blue, green and red from the top, so `#ff000080` is seen as
    // 800000ff. The shift makes it unsigned, as a high alpha would otherwise print with a minus.
    if (width > 0) seen.push(`${name} ${x},${y}${size}${color === -1 ? '' : ` #${(color >>> 0).toString(16)}`}`);
  };
  // The painting code needs just these two methods of a brush here.
  text.paint!({ expect() {}, stretched } as unknown as Brush);
  return seen.join('; ');
}

// Some numbers worked out: twelve signs of 10 are 120 wide, so the long text is halved to fit 60,
// and its "c" moves from 110 to 55. Filling stretches 20 by 10 to 60 by 40, three times across and
// four times down, hence 24×40. With a spacing of 2.75 the second line lies at 12.75, which is
// rounded to 13. Justified, "c" ends at the right edge, 50 + 10, and the last line at the bottom,
// 30 + 10.
test.each<[string, Record<string, Value>, string]>([
  ['a letter that the font lacks takes no room', { Text: 'axc' }, 'a 0,0; c 10,0'],
  ['Hebrew is drawn letter by letter, from the right', { Text: '\u05d0\u05d1' }, 'd 10,0; e 0,0'],
  ['spacing comes on top of the advance', { Text: 'ac', Spacing: 3 }, 'a 0,0; c 13,0'],
  ['without advance the pictures touch', { Text: 'ac', UseAdvance: false }, 'a 0,0; c 8,0'],
  ['the format goes around what is left of the text', { Text: 'aaa', MaxTextLength: 1, Format: 'c{0}' }, 'c 0,0; a 10,0'],
  ['a format may say how an amount is written', { Num: 12.5, Format: '{0:F2}' }, '1 0,0; 2 10,0; . 20,0; 5 30,0; 0 40,0'],
  ['an empty text shows its watermark', { Watermark: 'c', WatermarkColor: '#ff000080' }, 'c 0,0 #800000ff'],
  ['a long text shrinks', { Text: 'a          c' }, 'a 0,0 4×5; c 55,0 4×5'],
  ['filling loses the shape', { Text: 'ac', StretchMode: 'fill' }, 'a 0,0 24×40; c 30,0 24×40'],
  ['it may be kept from growing', { Text: 'ac', StretchMode: 'fit', StretchDirection: 'downOnly' }, 'a 0,0; c 10,0'],
  [
    'layers have their own place and colour',
    { Text: 'b', PositionLayer0: { x: 2, y: 3 }, ColorLayer1: '#00ff00' },
    "b 2,3; b' 0,0 #ff00ff00",
  ],
  [
    'lines may be broken within words',
    { Text: 'a aaaaa', Wrap: true, Tokenizer: 'letters' },
    'a 0,0; a 20,0; a 30,0; a 40,0; a 50,0; a 0,10',
  ],
  ['and at another width than that of the box', { Text: 'a c', Wrap: true, FormatBounds: { width: 20, height: 0 } }, 'a 0,0; c 0,10'],
  ['only so many are drawn', { Text: 'b', ActiveLayersCount: 1 }, 'b 0,0'],
  ['lines keep fractions of their spacing', { Text: 'a\nc', LineSpacingF: 2.75 }, 'a 0,0; c 0,13'],
  [
    'justified lines reach the edges, but for the last',
    { Text: 'a c aaa', Wrap: true, HorizontalJustify: true, VerticalJustify: true },
    'a 0,0; c 50,0; a 0,30; a 10,30; a 20,30',
  ],
])('in a font of pictures, %s', (_, properties, expected) => expect(painted(properties)).toBe(expected));
