/** Buttons as scenes show them. They give way under the finger and click by themselves. */

import { button, type Child, container, full, type Look, row, type SourceNode, sprite, text } from '../../engine/scenes/source.ts';

/** Green goes on, buys and collects: one large one a screen. Gold is the most there is, blue the second choice, red stops. */
export type ButtonColour = 'green' | 'gold' | 'blue' | 'red';

export interface CaptionLook extends Look {
  readonly colour?: ButtonColour;
  /** Of the caption, where the code writes it. */
  readonly textId?: string;
  readonly fontSize?: number;
  /** A white mark before the caption. */
  readonly icon?: string;
  /** A smaller line below the caption. */
  readonly below?: SourceNode;
  /** What the caption leaves free at its left, for a picture. */
  readonly indent?: number;
}

/** The pictures stretch sideways only: one for each height up to which it looks sharp. */
const heights = [
  [60, '-small'],
  [80, ''],
  [Infinity, '-large'],
] as const;

/** A button with its caption: `captionButton('takeBtn', 'kit_collect', { at: 'bottom', size: [280, 84] })`. */
export const captionButton = (id: string, caption: string, look: CaptionLook = {}): SourceNode =>
  button(id, ...captionParts(caption, look));
/** What only looks like one, on something larger that takes the taps. */
export const captionFace = (caption: string, look: CaptionLook = {}): SourceNode => container(...captionParts(caption, look));

function captionParts(caption: string, look: CaptionLook): [Look, ...Child[]] {
  const { colour = 'green', textId, icon, below, size = [220, 72], fontSize, indent = 0, ...place } = look;
  const height = typeof size[1] === 'number' ? size[1] : 72;
  const [, ending] = heights.find(([most]) => height <= most)!;
  const letters = fontSize ?? Math.round(height * (below ? 0.4 : 0.46));
  const style = colour === 'green' ? 'button' : `button-${colour}`;
  const room: Look['size'] = icon ? ['own', 'own'] : below ? ['100%', letters * 1.15] : full;
  const words = text(caption, style, { ...(textId && { id: textId }), fontSize: letters, size: room });
  return [
    { size, ...place },
    sprite(`ui/button-${colour}${ending}`, { size: full }),
    icon
      ? row({ size: ['own', '100%'], gap: letters * 0.2, margin: [16, 0, 16, height * 0.1] }, mark(icon, letters * 1.2), words)
      : row({ flow: 'down', size: full, margin: [16 + indent, below ? height * 0.06 : 0, 16, height * 0.1] }, words, below),
  ];
}

/** A white mark, such as `close` or `settings`. */
export const mark = (name: string, size: number, look: Look = {}): SourceNode => sprite(`ui/icon-${name}`, { size: [size, size], ...look });

export interface RoundLook extends Omit<Look, 'size'> {
  readonly colour?: 'purple' | 'blue' | 'red' | 'green';
  readonly size?: number;
}
/** A round button with a white mark. */
export const roundButton = (id: string, icon: string, look?: RoundLook, ...more: Child[]): SourceNode =>
  button(id, ...roundParts(icon, look), more);
/** What only looks like one, on something larger that takes the taps. */
export const roundFace = (icon: string, look?: RoundLook): SourceNode => container(...roundParts(icon, look));

const roundParts = (icon: string, { colour = 'purple', size = 60, ...look }: RoundLook = {}): [Look, ...Child[]] => [
  { size: [size, size], ...look },
  sprite(`ui/round-${colour}`, { size: full }),
  mark(icon, size * 0.52),
];

/** On the upper right corner of what it closes. */
export const closeButton = (id = 'closeBtn', look: RoundLook = {}): SourceNode =>
  roundButton(id, 'close', { colour: 'red', at: 'top right', x: 16, y: -16, size: 62, ...look });

/** Words that lead to a page on the web. */
export const linkButton = (id: string, caption: string, width = 220): SourceNode =>
  button(
    id,
    { size: [width, 48] },
    row(
      { gap: 6, size: ['own', '100%'] },
      mark('globe', 24, { tint: '#ffe46a' }),
      text(caption, 'caption', { tint: '#ffe46a', fontSize: 20 }),
    ),
  );
