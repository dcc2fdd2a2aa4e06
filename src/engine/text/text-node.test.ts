import { expect, test } from 'vitest';
import { Content } from '../content/content.ts';
import { Game } from '../game/game.ts';
import { SceneNode } from '../nodes/node.ts';
import { RECORD } from '../render/table.ts';
import { Texture } from '../render/texture.ts';
import { TextNode } from './text-node.ts';

/** Without a screen, letters are half as wide as high. */
const style = { font: ['Test'], size: 20, face: '#fff' };

function textIn(game: Game, look = {}): TextNode {
  game.content = new Content(game);
  const node = new TextNode(game, { style, ...look });
  game.screen.add(node);
  return node;
}

test('a text is as large as its letters, and shrinks in a box that is too small', () => {
  const text = textIn(new Game());
  text.text = 'JACKPOT';
  expect([text.width, text.height]).toEqual([70, 24]);
  text.width = 35;
  expect(text.letter(6).x, 'the last letter stands in the box').toBeLessThan(35);
});

test.each([
  { word: 'RUHMESHALLE', lines: 1, why: 'a word that hardly fits shrinks' },
  { word: 'RUHMESHALLENBESUCHER', lines: 2, why: 'one that would get tiny is broken' },
])('in a narrow box, $why', ({ word, lines }) => {
  const text = textIn(new Game(), { wrap: true });
  text.text = word;
  text.place(0, 0, 90, 60, 1);
  const heights = [...word].map((_, i) => text.letter(i).y);
  expect(new Set(heights).size).toBe(lines);
});

test.each([
  { alignX: 0.5, second: 5, why: 'in the middle no word is left alone' },
  { alignX: 0, second: 10, why: 'from the left, lines are filled' },
])('$why', ({ alignX, second }) => {
  const text = textIn(new Game(), { wrap: true, alignX });
  text.text = 'FREE SPIN IS';
  text.place(0, 0, 100, 60, 1);
  const heights = [...text.text].map((_, i) => text.letter(i).y);
  expect(heights.findIndex((y) => y > heights[0]!)).toBe(second);
});

test('a text that has no place on this shape of screen is written as large as elsewhere', () => {
  const text = textIn(new Game());
  const lastLetter = (scale: number) => {
    text.place(0, 0, 100, 24, scale);
    text.text = '';
    text.text = 'JACKPOT';
    return text.letter(6);
  };
  expect(lastLetter(0)).toEqual(lastLetter(1));
});

test('a text is written anew when the room for what it lies in has grown', () => {
  const game = new Game();
  const text = textIn(game);
  const box = new SceneNode(game);
  game.screen.add(box);
  box.add(text);
  text.text = 'JACKPOT';
  const sizes: number[] = [];
  const { get } = game.content.typefaces;
  game.content.typefaces.get = (style, size) => (sizes.push(size), get.call(game.content.typefaces, style, size));
  const written = (scale: number) => {
    box.place(0, 0, 100, 24, scale);
    sizes.length = 0;
    game.frame(16);
    return sizes;
  };
  expect([[...written(0.5)], [...written(1)], [...written(1)]]).toEqual([[10], [20], []]);
});

test('a number that runs looks like one that is painted anew', () => {
  const game = new Game();
  const texture = new Texture({ width: 256, height: 256, data: new Uint8Array() });
  /** Every letter has its own part of the texture, and figures a width of their own. */
  const glyph = (letter: string) => {
    const at = letter.charCodeAt(0);
    const pictures = [0, 64].map((y) => ({ texture, at: [at, y, at % 7, 9] as const, size: [9, 9] as const, scale: 1 }));
    return { pictures, advance: at % 7, isFigure: letter >= '0' && letter <= '9', kerning: () => 0, way: 0, scale: 1, top: 0 };
  };
  const typeface = { layers: 2, spacing: 0, leading: 9, capitals: 7, figure: 9, glyph };
  const text = textIn(game);
  Object.assign(game.content, { typefaces: { get: () => typeface } });
  const painted = () => {
    game.frame(16);
    return [...game.stage.quads.table.ints.subarray(text.quad * RECORD, (text.quad + text.quads) * RECORD)];
  };
  for (const shown of ['1,000', '1,010', '1,020', '1,029', '1,111', '1.112', '11,113', '11,114', '11,204']) {
    text.text = shown;
    const running = painted();
    text.repaint();
    expect(running).toEqual(painted());
    text.text = shown.replace('1', '8');
    painted();
  }
});

test.each([
  { text: 'ab ', look: {}, end: [30, 0], why: 'blanks count' },
  { text: 'abc de', look: { wrap: true }, end: [20, 24], why: 'in the last line' },
  { text: 'a\n b', look: { wrap: true }, end: [10, 24], why: 'unless they would move a line to the side' },
  { text: '<color=#ffd040>a', look: {}, end: [10, 0], why: 'tags take no room' },
  { text: '<color=>', look: { markup: false }, end: [80, 0], why: 'unless a player has typed them' },
  { text: '<color=x>', look: {}, end: [90, 0], why: 'or they name no colour' },
])('"$text" ends at $end: $why', ({ text, look, end }) => {
  const { x, y } = Object.assign(textIn(new Game(), { shrink: false, ...look }), { text }).end(45);
  expect([x, y]).toEqual(end);
});

test('a number that has run moves together when it rests', () => {
  const game = new Game();
  const text = textIn(game);
  const glyph = (letter: string) => ({ pictures: [], advance: Number(letter), isFigure: true, kerning: () => 0 });
  Object.assign(game.content, { typefaces: { get: () => ({ layers: 1, spacing: 0, leading: 9, capitals: 7, figure: 9, glyph }) } });
  const after = (ms: number, amount: number) => ((text.number = amount), game.frame(ms), text.width);
  expect([after(16, 11), after(16, 12), after(16, 13), after(700, 14), after(700, 15), after(200, 15)]).toEqual([2, 3, 18, 18, 18, 6]);
});

test('in a number that runs, a narrow figure stands in the middle of its room', () => {
  const game = new Game();
  const texture = new Texture({ width: 64, height: 64, data: new Uint8Array() });
  const text = textIn(game);
  const glyph = (letter: string) => ({
    pictures: [{ texture, at: [0, 0, 9, 9], size: [9, 9], scale: 1 }],
    advance: letter === '1' ? 3 : 9,
    isFigure: true,
    kerning: () => 0,
    scale: 1,
    top: 0,
  });
  Object.assign(game.content, { typefaces: { get: () => ({ layers: 1, spacing: 0, leading: 9, capitals: 7, figure: 9, glyph }) } });
  const lefts = (number: string) => {
    text.text = number;
    game.frame(16);
    return [0, 1, 2].map((i) => game.stage.quads.table.floats[(text.quad + i) * RECORD]);
  };
  expect([lefts('818'), lefts('881'), lefts('818'), lefts('881')]).toEqual([
    [0, 9, 12],
    [0, 9, 18],
    [0, 12, 18],
    [0, 9, 21],
  ]);
});
