import { expect, test } from 'vitest';
import { Content } from '../content/content.ts';
import { Game } from '../game/game.ts';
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
