import { expect, test } from 'vitest';
import { TextNode } from '../../engine/text/text-node.ts';
import { isMachineBetweenSpins } from '../../framework/machine-activity.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { loadPictures, picturesIn } from '../../framework/views/pictures.testkit.ts';
import { IRemoteAssetsHandler } from '../../framework/views/view.ts';
import { Machines, MachinesBottomPanel } from '../../machine/api.ts';
import { IGameSession } from '../../net/session.ts';
import { answer } from '../../runtime/bus.ts';
import { provide } from '../../runtime/inject.ts';
import { Random } from '../../runtime/random.ts';
import { wallet } from '../../runtime/wallet.ts';
import { Chips } from '../chips/api.ts';
import { RoomEvents, SocialBonus, type SocialLiftSittingUserDto } from './api.ts';
import bossScenes from './boss/boss.scene.ts';
import { bossRules } from './boss/rules.stand-in.ts';
import { decisions, lastLevel } from './boss/state.ts';
import gridScenes from './grid/grid.scene.ts';
import { gridRules } from './grid/rules.stand-in.ts';
import { socialBonusModule } from './module.ts';
import moleScenes from './mole/mole.scene.ts';
import { moleRules } from './mole/rules.stand-in.ts';
import type { TeamGameRules } from './rules.stand-in.ts';

/** Ann sits at her machine, with a server that says nothing of her balance unless she asks. */
async function atMachine() {
  const server = new GameServer();
  const purse = { balance: 1000 };
  server.answer('scores', () => ({ ...purse, level: 5, progress: 0 }));
  const game = await startGame([socialBonusModule], server, [...bossScenes, ...gridScenes, ...moleScenes]);
  const { session } = game;
  session.scope.add(provide(IGameSession, () => ({ userId: 'ann' }) as IGameSession));
  await session.get(wallet).updateScores();
  const log: string[] = [];
  session.on(MachinesBottomPanel.lock, () => void log.push('panel locked'));
  session.on(MachinesBottomPanel.unlock, () => void log.push('panel free'));
  session.on(Machines.moduleMinigame, ({ isActive }) => void log.push(isActive ? 'game runs' : 'game over'));
  session.on(SocialBonus.gameOver, () => void log.push('seen to its end'));
  game.leaveLobby();
  return { ...game, log, purse };
}
type Table = Awaited<ReturnType<typeof atMachine>>;

/** A game of these people, whose next step each call tells. */
function gameOf(type: string, rules: TeamGameRules<any>, people: readonly string[], { session }: Table) {
  const players = people.map((userId, slotId) => ({ userId, userName: userId, characterType: 1, slotId, isReal: true }));
  const chance = new Random(4);
  const data = rules.begin('game', players, chance);
  const tell = () =>
    session.publish(SocialBonus.step, {
      type,
      data: structuredClone(data),
      roundId: data.roundId,
      gameOver: data.gameOver,
      playingUsers: people,
    });
  return {
    data,
    tell,
    playOn() {
      data.roundId++;
      rules.next(data, players, {}, chance);
      tell();
      return !data.gameOver;
    },
  };
}

test('the machine rests while its player is in a team game, whose coins are counted before the balance has them', async () => {
  const table = await atMachine();
  const game = gameOf('TeamGrid', gridRules, ['ann', 'bo'], table);
  game.tell();
  await table.see('btn_leave');
  expect(table.log).toEqual(['panel locked', 'game runs']);
  const shown: unknown[] = [];
  const purse = table.session.get(wallet);
  table.session.on(purse.changed, () => void shown.push(purse.shown));
  table.session.on(SocialBonus.gameOver, () => void shown.push(table.screen.findAs(TextNode, 'final_txt')?.text));
  while (game.playOn());
  table.purse.balance = 1900;
  await expect.poll(() => table.log.slice(2)).toEqual(['seen to its end', 'game over', 'panel free']);
  expect(shown.slice(-3)).toEqual([1000, 1900, '900']);
});

test('a server may pay in the middle of a game: its end counts all of it', async () => {
  const table = await atMachine();
  const game = gameOf('TeamGrid', gridRules, ['ann', 'bo'], table);
  game.tell();
  await table.see('btn_leave');
  table.purse.balance = 1900;
  await table.session.get(wallet).updateScores();
  const shown: unknown[] = [];
  table.session.on(SocialBonus.gameOver, () => void shown.push(table.screen.findAs(TextNode, 'final_txt')?.text));
  while (game.playOn());
  await expect.poll(() => shown).toEqual(['900']);
});

test('whoever has had enough goes back to the reels, and the game of others never covers them', async () => {
  const table = await atMachine();
  gameOf('TeamGrid', gridRules, ['bo', 'cleo'], table).tell();
  await table.settle();
  expect([table.tappable(), table.log]).toEqual([[], []]);

  const game = gameOf('TeamGrid', gridRules, ['ann', 'bo'], table);
  game.tell();
  await table.tap('btn_leave');
  game.playOn();
  await table.settle();
  expect([table.tappable(), table.log]).toEqual([[], ['panel locked', 'game runs', 'game over', 'panel free']]);

  const won: number[] = [];
  table.session.on(SocialBonus.wonInAbsence, ({ coins }) => void won.push(coins));
  table.purse.balance = 1900;
  while (game.playOn());
  await expect.poll(() => won).toEqual([900]);
});

test('the machine can be spun while the pictures of a team game come, and if they never do', async () => {
  const table = await atMachine();
  const asked: string[] = [];
  let come = (_: boolean) => {};
  const request = (tag: string) => {
    asked.push(tag);
    return new Promise<boolean>((done) => (come = done));
  };
  table.session.scope.add(provide(IRemoteAssetsHandler, () => ({ request })));
  const game = gameOf('TeamGrid', gridRules, ['ann', 'bo'], table);
  game.tell();
  await expect.poll(() => asked).toHaveLength(1);
  come(false);
  await table.settle();
  while (game.playOn());
  await table.settle();
  expect([asked.length, table.log]).toEqual([1, []]);
});

test("a team game waits for the end of the machine's own, and then begins before the next automatic spin", async () => {
  const table = await atMachine();
  const isBetweenSpins = table.session.get(isMachineBetweenSpins);
  isBetweenSpins.value = false;
  const game = gameOf('TeamGrid', gridRules, ['ann', 'bo'], table);
  game.tell();
  expect([await table.staysAway('btn_leave'), table.log]).toEqual([true, []]);
  table.purse.balance = 5000; // the machine's own win
  await table.session.get(wallet).updateScores();
  isBetweenSpins.value = true;
  expect(table.log).toEqual(['panel locked', 'game runs']);
  await table.see('btn_leave');
  const won: unknown[] = [];
  table.session.on(SocialBonus.gameOver, () => void won.push(table.screen.findAs(TextNode, 'final_txt')?.text));
  while (game.playOn());
  table.purse.balance = 5900;
  await expect.poll(() => won).toEqual(['900']);
});

test("who still plays the machine's own game when their team's ends is told what that has won", async () => {
  const table = await atMachine();
  const isBetweenSpins = table.session.get(isMachineBetweenSpins);
  isBetweenSpins.value = false;
  const told: unknown[] = [];
  table.session.on(SocialBonus.left, () => void told.push('left'));
  table.session.on(SocialBonus.wonInAbsence, ({ coins }) => void told.push(coins));
  const game = gameOf('TeamGrid', gridRules, ['ann', 'bo'], table);
  game.tell();
  await table.settle();
  table.purse.balance = 1900;
  while (game.playOn());
  await expect.poll(() => told).toEqual(['left', 900]);
  isBetweenSpins.value = true;
  expect([await table.staysAway('btn_leave'), table.log]).toEqual([true, []]);
});

test('the mole is there from the first level on', async () => {
  const table = await atMachine();
  gameOf('GardenMole', moleRules, ['ann', 'bo'], table).tell();
  await expect.poll(async () => (await table.see('mole')).visible).toBe(true);
});

test('the mole hunt names a player as soon as the room does, and also after they have left', async () => {
  const table = await atMachine();
  const sits = (...users: readonly string[]) =>
    table.session.publish(RoomEvents.roomState, {
      users: users.map((userId) => ({ userId, userName: `Miss ${userId}` }) as SocialLiftSittingUserDto),
    });
  const names = () => [1, 2].map((seat) => table.screen.find(`player_${seat}`)?.findAs(TextNode, 'name_txt')?.text);
  sits('bo');
  sits();
  const game = gameOf('GardenMole', moleRules, ['ann', 'bo', 'cleo'], table);
  game.tell();
  await expect.poll(names).toEqual(['Miss bo', '']);
  sits('cleo');
  game.playOn();
  await expect.poll(names).toEqual(['Miss bo', 'Miss cleo']);
});

test('an offer of the boss stands until all have answered, and nobody is asked twice or waits for the prize pool', async () => {
  const table = await atMachine();
  answer(Chips, { getStateAmount: () => new Promise(() => {}) })(table.session);
  const game = gameOf('GlimBoss', bossRules, ['ann', 'bo'], table);
  while (!game.data.offerRound) game.playOn();
  await table.tap('item_25');
  game.tell(); // while the other one still thinks
  game.data.players[1].userName = 'Bo the slow'; // which shows as soon as the step before is over
  game.tell();
  await expect.poll(() => table.screen.find('player_1')?.findAs(TextNode, 'name_txt')?.text).toBe('Bo the slow');
  expect([table.screen.find('item_25')?.state, table.tappable().includes('item_25')]).toEqual(['down', false]);
  expect(table.screen.find('auto_picker_pop_up_timer')?.hidden).toBe(false); // the other one sees how long they have
});

test.each([
  { itemInfo: { id: decisions.KEEP }, multiplier: 2.4, shows: 'keep', why: 'they have kept theirs' },
  { itemInfo: { id: decisions.TRADE }, multiplier: 2.9, shows: 'trade', why: 'both are worth 2 and a little more' },
  { itemInfo: undefined, multiplier: 2.4, shows: 'keep', why: 'the server has kept it for who has said nothing' },
])('the last vault of the boss is the one that the player gets: $shows, since $why', async ({ itemInfo, multiplier, shows }) => {
  const table = await atMachine();
  const game = gameOf('GlimBoss', bossRules, ['ann', 'bo'], table);
  const { data } = game;
  while (data.level < lastLevel || data.picksLeft > 0 || data.offerRound) game.playOn();
  await expect.poll(() => table.screen.find('pop_ups')?.state).toBe('trade_pop_up');
  Object.assign(data, { keepMultiplier: 2.4, tradeMultiplier: 2.9, gameOver: true, roundId: data.roundId + 1 });
  Object.assign(data.players[0], { itemInfo, multiplier });
  game.tell();
  const looks = () => ['trade_result', 'item_26', 'item_27'].map((id) => table.screen.find(id)?.state);
  await expect.poll(looks).toEqual([shows, ...(shows === 'keep' ? ['down', 'up'] : ['up', 'down'])]);
});

test('the boss calls who has no portrait with an empty one, not with the face of the one before', async () => {
  const table = await atMachine();
  loadPictures(table.session);
  const sitting = { userId: 'ann', image: 'https://faces/ann.png' } as SocialLiftSittingUserDto;
  table.session.publish(RoomEvents.roomState, { users: [sitting, { ...sitting, userId: 'bo', image: '' }] });
  const game = gameOf('GlimBoss', bossRules, ['ann', 'bo'], table);
  const call = (userId: string, level: number) => {
    Object.assign(game.data, { level, levelStarted: true, offerRound: false, picksLeft: 3, roundId: game.data.roundId + 1 });
    for (const player of game.data.players) player.next = player.userId === userId;
    game.tell();
  };
  const called = () => picturesIn(table.screen.find('regular_picker_popup')!.find('item_player')!);
  game.tell();
  await table.see('regular_picker_popup');
  call('ann', 2);
  await expect.poll(called).toEqual(['https://faces/ann.png']);
  call('bo', 3);
  await expect.poll(called).toEqual(['ui/avatar']);
});
