/*
 * Maps the written properties of texts and fields to the node's `look`. Setters go through
 * `change`, which puts a new look in place of the old one and keeps the parts that it isn't given.
 * `Style` and the font names both write `look.style`, so the later of them decides it, though a
 * font name keeps the other fonts of the style before it.
 */
import { Category, logger } from '../../runtime/log.ts';
import type { SceneNode } from '../nodes/node.ts';
import { alignments, assetName, type Rows } from '../nodes/properties.ts';
import { letterProperties } from './detail-properties.ts';
import type { TextStyle } from './style.ts';
import type { TextLook } from './text-node.ts';

const log = logger('TextNode', Category.RESOURCES);

export type Written = SceneNode & { look: TextLook };
const change = (node: Written, look: Partial<TextLook>) => void (node.look = { ...node.look, ...look });

const aligned = (axis: 'alignX' | 'alignY') => ({
  type: 'INT' as const,
  words: alignments,
  // From a share to an index: 0, 0.5 and 1 become 0, 1 and 2, and an axis that isn't set reads as
  // 1, the middle.
  get: ({ look }: Written) => (look[axis] ?? 0.5) * 2,
  set: (node: Written, index: number) =>
    change(node, axis === 'alignX' ? { alignX: alignments[index] ?? 0 } : { alignY: alignments[index] ?? 0 }),
});

/** One for each font, since typefaces are kept by their style. */
const plainStyles = new Map<string, TextStyle>();
/** White letters without an outline: the node gives them their colour. */
export const plainStyle = (...font: readonly string[]): TextStyle =>
  plainStyles.get(font.join()) ?? plainStyles.set(font.join(), { font, size: 20, face: '#fff' }).get(font.join())!;

const fontOf = ({ assets }: Written, name: string) => assets.font?.(name) ?? name;

const missed = new Set<string>();
/** A scene opens the packages of its fonts first, so one that isn't there now will not come. */
function missFont({ game }: Written, font: string): void {
  // A font is marked as missed only after these checks, so one asked for before the game has
  // content can still be reported later.
  if (!font || missed.has(font) || !game.content || game.content.typefaces.hasFont(font)) return;
  missed.add(font);
  log.warn(`No package that is open has the font "${font}"; its texts come in the device's own.`);
}

/** A font that steps in for letters that those before it lack. */
const furtherFont = (place: number) => ({
  ...assetName<Written>((node, name) => {
    // Gaps are filled to keep each font at its place: "B" at place 2 after "A" alone gives "A",
    // "", "B", "".
    const fonts = Array.from({ length: 4 }, (_, i) => (i === place ? fontOf(node, name) : (node.look.style.font[i] ?? '')));
    // The plain style drops the outline and colours of the one before, while a `fontSize` set on
    // the look stays.
    change(node, { style: plainStyle(...fonts) });
  }),
  turn: 1,
});

/** Of texts and fields alike. */
export const lookProperties: Rows<Written> = {
  Style: { ...assetName((node, name) => change(node, { style: node.assets.style(name) })), isAsset: false },
  ...letterProperties,
  FontName: assetName((node, name) => {
    const [glyphMap, { details, style }] = [node.assets.glyphMap?.(name), node.look];
    const [, ...further] = style.font;
    if (!glyphMap) missFont(node, fontOf(node, name));
    // Existing details are rewritten even without a glyph map, or the map of the former font would
    // remain. A node with neither gets no details.
    change(node, {
      style: plainStyle(fontOf(node, name), ...further),
      ...((glyphMap || details) && { details: { ...details, glyphMap } }),
    });
  }),
  FontName1: furtherFont(1),
  FontName2: furtherFont(2),
  FontName3: furtherFont(3),
  FontSize: { type: 'FLOAT', get: ({ look }) => look.fontSize ?? look.style.size, set: (node, fontSize) => change(node, { fontSize }) },
  HAlignment: aligned('alignX'),
  VAlignment: aligned('alignY'),
  Wrap: { type: 'BOOL', get: ({ look }) => look.wrap ?? false, set: (node, wrap) => change(node, { wrap }) },
  BestFit: { type: 'BOOL', get: ({ look }) => look.shrink ?? true, set: (node, shrink) => change(node, { shrink }) },
  Markup: { type: 'BOOL', get: ({ look }) => look.markup ?? true, set: (node, markup) => change(node, { markup }) },
};
