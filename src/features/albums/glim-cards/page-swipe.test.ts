import { expect, test } from 'vitest';
import { Touches } from '../../../engine/input/touch.ts';
import { button as drawnButton, container, scene } from '../../../engine/scenes/source.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { build, button, holder, sceneView } from '../../../framework/views/view.ts';
import { pageSwipes } from './page-swipe.ts';

const page = scene('page.object', container({ id: 'page', size: [800, 500] }, drawnButton('card', { size: [300, 300] })));
const Page = sceneView('page.object', { page: holder('page'), card: button('card') });

test.each([
  { to: [-90, 10], is: ['on'], why: 'also where it begins on a card, which is not tapped' },
  { to: [300, 0], is: ['back'], why: 'once, however far the finger goes' },
  { to: [80, 70], is: [], why: 'since it goes down as much as across' },
])('a finger that moves by $to turns $is, $why', async ({ to: [x, y], is }) => {
  const { session } = await startGame([], new GameServer(), [page]);
  const view = await build(session, Page);
  const heard: string[] = [];
  session.on(pageSwipes(view.page), (by) => void heard.push(by > 0 ? 'on' : 'back'));
  session.on(view.card.tapped, () => void heard.push('tap'));
  const touches = session.get(Touches);
  const middle = view.card.toScreen({ x: view.card.width / 2, y: view.card.height / 2 });
  touches.down(1, middle, 0);
  for (const part of [0.5, 0.8, 1]) touches.move(1, { x: middle.x + x! * part, y: middle.y + y! * part }, 100 * part);
  touches.up(1, { x: middle.x + x!, y: middle.y + y! }, 120);
  expect(heard).toEqual(is);
});
