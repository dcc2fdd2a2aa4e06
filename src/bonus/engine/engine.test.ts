import { expect, test, vi } from 'vitest';
import { container, holder, scene, text, to } from '../../engine/scenes/source.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { BonusGames, offersBonusGame } from '../api.ts';
import { holdBonusGame, playsBonusGame } from '../games.stand-in.ts';
import { bonusGameModule } from '../module.ts';
import { bonusGameStandIn } from '../stand-in.ts';
import { BusyQueue } from './busy-queue.ts';
import { readMiniGame } from './description.ts';
import { markupGame } from './markup-game.ts';
import { formatingValue } from './markup.ts';
import { Resources } from './resources.ts';
import { changeType, dataFormat, evaluator } from './values.ts';

test.each([
  ['AddComponentAction', 'ADD_COMPONENT_ACTION'],
  ['moveElementAction', 'MOVE_ELEMENT_ACTION'],
  ['ADD_COMPONENT_ACTION', 'ADD__COMPONENT__ACTION'],
  ['Round2Popup', 'ROUND2POPUP'],
])('%s is called %s', (text, name) => expect(formatingValue(text)).toBe(name));

test.each([
  [1234567.5, '#,##0', '1,234,567.5'],
  ['1,234,567', '#,##0', '1,234,567'],
  ['0', '#,##0', '0'],
  ['free', '#,##0', 'free'],
  [7, 'D3', '007'],
])('%s is written by "%s" as %s', (value, format, written) => expect(dataFormat(value, format)).toBe(written));

test('texts become what they look like, or what a property takes; what stands in braces is worked out', () => {
  const { eval: read, evalAsString, evalAsEnumerable } = evaluator((name) => ({ round: { id: 2, list: [4, 5] } })[name]);
  expect([
    ['12', '1.5', 'true', 'door', ''].map((text) => changeType(text)),
    [changeType('12', { type: 'STRING' }), changeType('False', { type: 'BOOL' }), changeType('no', { type: 'BOOL' })],
    [read('{round.id + 1}'), read('{round.list}'), read('7'), evalAsString('Game_{round.id}/scene.object')],
    [evalAsEnumerable('{round.list}'), evalAsEnumerable('item_[0..2], lamp')],
  ]).toEqual([
    [12, 1.5, true, 'door', ''],
    ['12', false, 'no'],
    [3, [4, 5], 7, 'Game_2/scene.object'],
    [
      [4, 5],
      ['item_0', 'item_1', 'item_2', 'lamp'],
    ],
  ]);
});

test('one step runs at a time, and the others keep their order', () => {
  const queue = new BusyQueue<string>();
  const first = [queue.proceed('a'), queue.proceed('b'), queue.proceed(), queue.proceed(), queue.proceed('c')];
  queue.enqueue('d');
  queue.clear();
  queue.isStopped = true;
  expect([first, queue.proceed('e'), queue.proceed()]).toEqual([['a', undefined, 'b', undefined, 'c'], undefined, undefined]);
});

const template = '<template name="T" source="t"><element type="button" name="ok" /></template>';
const state = (actions: string) =>
  `<game>${template}<round template="T" start="S" /><linkedState Name="S"><g>${actions}</g></linkedState></game>`;
test.each([
  [state('<a type="Sound" />'), 'Not Supported Exception'],
  [state('<a />'), '"type" is ""'],
  [state('<a type="ADD_COMPONENT_ACTION" />'), 'reads as ADD__COMPONENT__ACTION'],
  ['<game>\n<round template="T">\n</game>', 'Line 3: "</game>" closes "<round>"'],
  ['<game>1 < 2</game>', 'is no element'],
  [`<game>${template}<round template="T" start="Gone" /></game>`, 'There is no linked state "Gone"'],
  ['<game />', 'has no round'],
])('%s is refused', (markup, problem) => expect(() => readMiniGame(markup)).toThrow(problem));

test('an element of an unknown type cannot be touched, and the others can', () => {
  const { rounds } = readMiniGame(`
    <game>
      <template name="T" source="t"><element type="lever" name="a" /><element type="item" name="b" /></template>
      <round template="T" />
    </game>`);
  expect(rounds[0]!.template.elements).toMatchObject([{ type: 'NULL' }, { type: 'ITEM' }]);
});

/** An intro, and one of three boxes that pays its number. */
const boxes = `
  <game>
    <template name="Intro" source="Boxes/intro.object"><element type="button" name="btn_start" /></template>
    <template name="Board" source="Boxes/scene.object">
      <element type="item" name="box_{0}" interval="0..2" sendValue="index" />
    </template>
    <round name="intro" template="Intro" type="popup" when="{answer.selectedItems.COUNT() == 0}" />
    <round name="board" template="Board" start="Ready" restore="Stand" answer="Opens" end="Over" />
    <linkedState Name="Ready" Template="Board">
      <texts><a type="ComponentAction" elementId="txt_bet" property="Text" value="{info.bet}" /></texts>
    </linkedState>
    <linkedState Name="Stand">
      <boxes><a type="ComponentTransition" elementId="box_{selection.index}" transition="open" /></boxes>
    </linkedState>
    <linkedState Name="Opens">
      <boxes>
        <a type="ComponentTransition" elementId="box_{selection.index}" transition="open" />
        <a type="DynamicAction" name="cheer" />
      </boxes>
      <win><a type="AddComponentAction" elementId="prize" source="Boxes/prize.object" targetId="box_{selection.index}" /></win>
    </linkedState>
    <linkedState Name="Over">
      <win><a type="IncrementAction" elementId="txt_win" endValue="{answer.info.win}" duration="500" /></win>
    </linkedState>
  </game>`;
const scenes = [
  scene('Boxes/intro.object', holder('btn_start')),
  scene('Boxes/prize.object', container({})),
  scene(
    'Boxes/scene.object',
    container(
      {},
      ['txt_bet', 'txt_win'].map((id) => text('', 'label', { id })),
      [0, 1, 2].map((box) => holder(`box_${box}`, { states: { open: to({ alpha: 0 }) } })),
    ),
  ),
];
playsBonusGame<{ box?: number }>({
  types: ['Boxes'],
  begin: () => ({}),
  choices: () => [0, 1, 2],
  play: (game, box) => void (game.box = box),
  prize: ({ box }) => (box === undefined ? undefined : { bets: box }),
  tell: ({ box }, bet) => ({ selectedItems: box === undefined ? [] : [{ itemId: box }], info: { win: bet * (box ?? 0) } }),
});

async function visit(server: GameServer, markup = boxes) {
  const page = await startGame([bonusGameModule], server, scenes);
  const seen: (string | undefined)[] = [];
  const note = (id: string) => void seen.push((page.screen.parent?.find(id) as { text?: string } | undefined)?.text ?? id);
  const game = markupGame(markup, { data: { info: { bet: 1000 } }, dynamicActions: { cheer: () => note('txt_bet') } });
  offersBonusGame({ types: ['Boxes'], load: async () => ({ default: game }) })(page.session);
  const asked = { guid: '', skinId: 0, type: 'Boxes', launchMode: 'SLOT_BONUS' } as const;
  return { ...page, seen, outcome: page.session.ask(BonusGames.play, asked).catch(() => 'closed') };
}

test('a game that is told by markup plays its rounds, and is found on its last board', async () => {
  const server = new GameServer(bonusGameStandIn);
  server.change((player) => holdBonusGame(player, { type: 'Boxes', bet: 1000 }));
  const { tap, outcome, seen } = await visit(server);
  await tap('btn_start');
  await tap('box_2');
  expect([await outcome, seen]).toEqual([{ win: 2000, freeSpins: 0, mode: 0 }, ['1000']]);

  server.change((player) => holdBonusGame(player, { type: 'Boxes', bet: 1000, game: { box: 1 } }));
  expect(await (await visit(server)).outcome).toMatchObject({ win: 1000 });
});

test('a scene that is loaded once more takes the place of the one before', async () => {
  const { session, screen } = await startGame([], new GameServer(), scenes);
  const resources = new Resources(session);
  for (const _ of ['first', 'second']) screen.add(await resources.load('prize', 'Boxes/prize.object'));
  expect(screen.children.map(({ id }) => id)).toEqual(['prize']);
});

test('a broken description tells the player, and whoever asked goes on', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(bonusGameStandIn);
  server.change((player) => holdBonusGame(player, { type: 'Boxes', bet: 1000 }));
  const { tap, outcome } = await visit(server, boxes.replace('ComponentTransition', 'ComponentTransit'));
  await tap('leftBtn');
  expect([await outcome, errors.mock.calls.flat().join(' ')]).toEqual([undefined, expect.stringContaining('reads as COMPONENT_TRANSIT')]);
  errors.mockRestore();
});
