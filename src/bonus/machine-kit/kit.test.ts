import { expect, test, vi } from 'vitest';
import { container, holder, scene, text, to } from '../../engine/scenes/source.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Unreachable } from '../../runtime/server.ts';
import { BonusGames, offersBonusGame } from '../api.ts';
import { holdBonusGame, playsBonusGame } from '../games.stand-in.ts';
import { bonusGameModule } from '../module.ts';
import { bonusGameStandIn } from '../stand-in.ts';
import { miniGame } from './bonus-game.ts';
import { itemWaiter } from './waiters.ts';

/** Two of three doors may be opened, and each pays its number. */
playsBonusGame<{ opened: number[] }>({
  types: ['Doors'],
  begin: () => ({ opened: [] }),
  choices: ({ opened }) => [0, 1, 2].filter((door) => !opened.includes(door)),
  play: ({ opened }, door) => void opened.push(door),
  prize: ({ opened: [first, second] }) => (second === undefined ? undefined : { bets: first! + second }),
  tell: ({ opened }) => ({ selectedItems: opened.map((itemId) => ({ itemId })), info: { picksLeft: 2 - opened.length } }),
});

const doors = scene(
  'Doors/scene@.object',
  container(
    { id: 'game', states: { closed: to({ alpha: 1 }), over: to({ alpha: 0.5 }) } },
    text('', 'label', { id: 'txt_win' }),
    [0, 1, 2].map((door) => holder(`door_${door}`, { at: 'left', x: 300 * door, size: [200, 300], states: { open: to({ alpha: 0 }) } })),
    [0, 1, 2].map((door) => holder(`sign_${door}`, { at: 'bottom left', x: 300 * door, size: [200, 60] })),
    holder('btn_info', { at: 'top right', size: [100, 100] }),
  ),
);

async function open(told: string[], scenes = [doors]) {
  const server = new GameServer(bonusGameStandIn);
  server.change((player) => holdBonusGame(player, { type: 'Doors', bet: 1000 }));
  const game = miniGame({
    scenes: ['Doors/scene@.object'],
    needs: ['door_[0..2]'],
    plays() {
      const touched = new Set<number>();
      return {
        buildStartDto: ({ selectedItems }) => ({
          state: selectedItems.length > 0 ? 'RESTORE' : 'START',
          opened: selectedItems.map(({ itemId }) => itemId),
        }),
        buildClickDto: ({ selectedItems, gameOver }) => ({ state: gameOver ? 'FINISH' : 'CLICK', door: selectedItems.at(-1)!.itemId }),
        buildStartAnimation: (_, { set }) => [set('game', 'closed'), () => void told.push('start')],
        buildRestoreAnimation: ({ opened }, { set }) => [
          opened.map((door) => set(`door_${door}`, 'open')),
          () => void told.push(`restore ${opened.join()}`),
        ],
        buildClickAnimation:
          ({ userActionType, userChoose }) =>
          () =>
            void (userActionType === 'INTERACT' ? told.push('help') : touched.add(userChoose)),
        buildClickResponseAnimation: ({ door, state }, { play, text }) => [
          play(`door_${door}`, 'open'),
          () => void told.push(`opened ${door}`),
          state === 'FINISH' && [text('txt_win', 'over'), play('game', 'over')],
        ],
        waitForUserInput: itemWaiter({
          items: 'door_[0..2]',
          signs: 'sign_[0..2]',
          interact: 'btn_info',
          isLive: (door) => !touched.has(door),
        }),
      };
    },
  });
  const visit = async () => {
    const page = await startGame([bonusGameModule], server, scenes);
    offersBonusGame({ types: ['Doors'], load: async () => ({ default: game }) })(page.session);
    const ask = () =>
      page.session.ask(BonusGames.play, { guid: '', skinId: 0, type: 'Doors', launchMode: 'SLOT_BONUS' }).catch(() => 'closed');
    return { ...page, outcome: ask() };
  };
  return { server, visit, coins: () => server.change(({ coins }) => coins) };
}

test('a game is told in steps, goes on where a closed page has left it, and pays once', async () => {
  const told: string[] = [];
  const { visit, coins } = await open(told);
  const before = coins();
  const first = await visit();
  await first.tap('btn_info');
  await first.tap('door_2');
  await expect.poll(() => told.at(-1)).toBe('opened 2');
  first.session.end();

  const second = await visit();
  await second.tap('sign_1'); // as good as its door
  expect([await second.outcome, coins() - before, told]).toEqual([
    { win: 3000, freeSpins: 0, mode: 0 },
    3000,
    ['start', 'help', 'opened 2', 'restore 2', 'opened 1'],
  ]);
});

test.each([
  { loses: 'answer', taps: ['door_0', 'door_2'], tells: ['start', 'restore 0', 'opened 2'], why: 'is not sent twice' },
  { loses: 'request', taps: ['door_0', 'door_0', 'door_2'], tells: ['start', 'start', 'opened 0', 'opened 2'], why: 'can be made again' },
])('a choice that has lost its $loses $why', async ({ loses, taps, tells }) => {
  const told: string[] = [];
  const { server, visit, coins } = await open(told);
  const before = coins();
  const { tap, outcome } = await visit();
  const { send } = server;
  let isLost = false;
  server.send = async (call) => {
    const isGoing = call.path.endsWith('/play') && !isLost;
    isLost ||= isGoing;
    const answer = isGoing && loses === 'request' ? undefined : await send.call(server, call);
    if (isGoing) throw new Unreachable('lost');
    return answer!;
  };
  for (const door of taps) await tap(door);
  expect([await outcome, coins() - before, told]).toEqual([{ win: 2000, freeSpins: 0, mode: 0 }, 2000, tells]);
});

test('a scene without a node that the game needs is refused before the game begins', async () => {
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const { visit } = await open([], [{ ...doors, root: holder('game') }]);
  const { tap, outcome } = await visit();
  await tap('leftBtn');
  expect([await outcome, errors.mock.calls.flat().join(' ')]).toEqual([undefined, expect.stringContaining('There is no node "door_0"')]);
  errors.mockRestore();
});
