import { afterEach, expect, test, vi } from 'vitest';
import { featureModule } from '../../../framework/feature.ts';
import { popup } from '../../../framework/popups/popup.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { build, closes } from '../../../framework/views/view.ts';
import * as notices from '../../../framework/widgets/notices.ts';
import { widgetList } from '../../../framework/widgets/tile.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { type Sku, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { lifecycleStandIn } from '../../shared/feature-lifecycle/stand-in.ts';
import { digging } from '../digging/server.ts';
import { diggingRules } from '../digging/stand-in.ts';
import { gameWidget, type Tokens } from '../kit/api.ts';
import { arenaGamesStandIn } from '../kit/stand-in.ts';
import { seasonalWidget, type SeasonalWidgetView } from './controller.ts';
import { seasonalWidgets } from './module.ts';
import drawn from './seasonal.scene.ts';
import { applyRewards, looks, seasonalTile } from './views.ts';

function newServer(): GameServer {
  const server = new GameServer(arenaGamesStandIn, lifecycleStandIn);
  server.change((player) => switchFor(player, { DiggingDog: true }));
  return server;
}
afterEach(() => void vi.restoreAllMocks());

/** Writes down what the player would see. */
function view(told: string[]): SeasonalWidgetView {
  const tell = (what: string) => void told.push(what);
  return {
    setProgress: (percentage) => tell(`at ${percentage}`),
    updateProgress: async (_, percentage) => tell(`to ${percentage}`),
    setOrganicTokens: (amount, limit) => tell(`${amount}/${limit}`),
    setOrganicTokensWithAnimation: async (_, amount, limit) => tell(`+${amount}/${limit}`),
    setTotalTokensAmount: (organic, extra) => tell(`${organic} and ${extra}`),
    setWidgetState() {},
    showFirstTokenTooltip: async () => tell('first!'),
    showLimitTokensTooltip: async () => tell('full!'),
    showMission: (rewards) => tell(`mission ${rewards.length}`),
    hideMission: () => tell('no mission'),
  };
}
const tokens = (amount: number, limit: number, nextTokenPercentage = 0): Tokens => ({
  gameId: '',
  gameType: '',
  organicTokens: { amount, limit, nextTokenPercentage },
  extraTokenAmount: 1,
  source: 'Message',
});

/** A tile in a machine, whose arena is open until `close` is called. */
async function widgetWith({ opensByItself = true, until = Infinity } = {}) {
  const told: string[] = [];
  const game = await startGame([], newServer());
  const { session, leaveLobby } = game;
  leaveLobby();
  answer(Machines, { current: () => ({ machine: 7 }) as never })(session);
  await Promise.all([session.ask(digging.tokens), session.ask(digging.board)]);
  let close = () => {};
  const open = vi.fn<(host: Host) => Promise<void>>(() => new Promise<void>((done) => (close = done)));
  const extraRewardOf = () => ({ rewards: [skuOf(SkuId.COINS, 1)], until });
  session.get(digging.tokens).replace(tokens(0, 3));
  const tap = await seasonalWidget(session, { game: digging, view: view(told), open, extraRewardOf, opensByItself });
  await expect.poll(() => told.some((what) => what.includes('mission'))).toBe(true);
  told.length = 0;
  const come = (...all: Parameters<typeof tokens>) => session.get(digging.tokens).set(tokens(...all));
  return { ...game, told, tapTile: tap, open, come, close: () => close() };
}

test('the first token and the last one are events, and at the limit the arena opens by itself, once', async () => {
  const { told, come, open, tapTile, close } = await widgetWith();
  come(1, 3, 20);
  await expect.poll(() => told).toEqual(['to 100', '+1/3', '1 and 1', 'first!', 'to 0', 'to 20']);
  told.length = 0;
  come(2, 3, 50);
  await expect.poll(() => told).toEqual(['to 100', '2/3', '2 and 1', 'to 0', 'to 50']);
  told.length = 0;
  come(3, 3);
  await expect.poll(() => open.mock.calls.length).toBe(1);
  expect(told).toEqual(['to 100', '+3/3', '3 and 1', 'full!']);
  await tapTile(); // it opens already
  expect(open).toHaveBeenCalledTimes(1);
  told.length = 0;
  close();
  await expect.poll(() => told).toContain('6 and 0'); // as the server has them
  // After the visit the widget lives on.
  told.length = 0;
  come(0, 3);
  come(1, 3);
  await expect.poll(() => told).toContain('first!');
});

test('an arena that opens by itself shows in the machine, and other popups can open after it', async () => {
  const { session, come, open, tap } = await widgetWith();
  const Arena = popup('arena.object', { close: closes('closeBtn', 'CLOSED') });
  const Shop = popup('shop.object', { buy: closes('buyBtn', 'BOUGHT') });
  open.mockImplementation(async (host) => void (await host.show(Arena)));
  come(3, 3);
  await tap('closeBtn');
  const answer = session.show(Shop);
  await tap('buyBtn');
  expect(await answer).toBe('BOUGHT');
});

test('a limit of one token is a first token, and some games wait for their player', async () => {
  const single = await widgetWith();
  single.come(1, 1);
  await expect.poll(() => single.told).toContain('first!');
  expect(single.told).not.toContain('full!');
  const patient = await widgetWith({ opensByItself: false });
  patient.come(3, 3);
  await expect.poll(() => patient.told).toContain('full!');
  await patient.session.delay(0);
  expect(patient.open).not.toHaveBeenCalled();
});

test('an arena that fails to open can be opened again', async () => {
  const { tapTile, open } = await widgetWith();
  open.mockRejectedValueOnce(new Error('no connection'));
  await expect(tapTile()).rejects.toThrow('no connection');
  void tapTile();
  expect(open).toHaveBeenCalledTimes(2);
});

test.each([
  ['coins and gems', [skuOf(SkuId.GEMS, 5), skuOf(SkuId.COINS, 900), skuOf(SkuId.COINS, 7)], 'coinsWithGems 900 5'],
  ['coins', [skuOf(SkuId.COINS, 900)], 'coins 900 '],
  ['gems', [skuOf(SkuId.GEMS, 5)], 'gems  5'],
  ['neither', [skuOf(SkuId.PIPVAULT, {})], 'as before  '],
])('an extra prize of %s', (_, rewards: Sku[], shown) => {
  const view = { rewards: { state: 'as before' }, coins: { text: '' }, gems: { text: '' } };
  applyRewards(view as never, rewards);
  expect(`${view.rewards.state} ${view.coins.text} ${view.gems.text}`).toBe(shown);
});

test('in a machine a game has its seasonal tile, and its usual one elsewhere', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer();
  server.change((player) => diggingRules.giveTokens(player, 2));
  const open = vi.fn<() => void>();
  const widget = gameWidget(digging, { type: 'DIGGING_DOG', logo: () => {}, open }, { needsOwnTile: true });
  const game = featureModule({
    name: 'Digging',
    flags: [],
    load: async () => ({ default: { always: [(host: Host) => widget(host, { endsAt: clock.now() + 1e6, configId: '' })] } }),
  });
  const { session, screen, see, leaveLobby } = await startGame([game, seasonalWidgets], server, drawn);
  answer(Machines, { current: () => ({ machine: 7 }) as never })(session);
  await session.ask(digging.tokens);
  const panel = session.child();
  widgetList(panel, screen);
  expect(screen.find('organicTokensTxt')).toBeUndefined();
  leaveLobby();
  await expect.poll(async () => (await see('organicTokensTxt')).text).toMatch(/\/15$/);

  // With another tab open the tile is gone, but the game is not.
  panel.end();
  session.get(digging.tokens).set(tokens(15, 15));
  await expect.poll(() => open.mock.calls.length).toBe(1);
});

test('the extra prize of the frog game is explained once, when a tile shows it', async () => {
  const { session } = await startGame([], newServer(), drawn);
  const told = vi.spyOn(notices, 'addToShowingQueue').mockReturnValue();
  const tile = seasonalTile(session, { type: 'TUMBLEFOLD', endsAt: clock.now() + 1e6 }, looks.TUMBLEFOLD);
  tile.showMission([skuOf(SkuId.COINS, 900)], clock.now() + 1e5);
  await session.delay(0);
  expect(told).not.toHaveBeenCalled();
  for (let visit = 0; visit < 2; visit++)
    await session.run(async (me) => {
      tile.lend(me, await build(me, looks.TUMBLEFOLD.scene));
      await me.delay(0);
    });
  expect(told).toHaveBeenCalledTimes(1);
});
