import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { build, sceneView } from '../../../framework/views/view.ts';
import { IFrames } from '../../../runtime/host.ts';
import { provide } from '../../../runtime/inject.ts';
import { sum } from '../../../runtime/numbers.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { Signal } from '../../../runtime/signal.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { amountOf, item } from '../../../stand-in/inventory.ts';
import { asPaid, deliver, ordersOn } from '../../../stand-in/sales.ts';
import { buy } from '../../../store/api.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import type { TapReward } from './model.ts';
import { ferrowynModule } from './module.ts';
import premium from './premium.scene.ts';
import { TapsGameTransition } from './premium.ts';
import { playRound, roundTimeOf } from './round.ts';
import { TapsGameServer } from './server.ts';
import { giveTapGame, tapGamesOf, tapsGameStandIn } from './stand-in.ts';
import taps from './taps.scene.ts';
import { TapsGameView, tapsParts } from './view.ts';

vi.mock('../../../store/api.ts', async (original) => ({ ...(await original<object>()), buy: vi.fn<typeof buy>() }));

const scenes = [premium, ...taps];
const reward = (type: TapReward['type'], amount = 0, sphereId = 0): TapReward => ({ type, amount, sphereId });
const round = {
  rewards: [reward('COINS', 500), reward('GEMS', 2), ...Array.from({ length: 6 }, () => reward('TILE', 0, 2)), reward('COINS', 250)],
  gameTime: 4,
  sphereModel: [],
  initTiles: {},
  withVibration: false,
  extraTime: 3,
  jackpotValue: 9000,
  isPromo: true,
  promoExtraTime: 1,
  highScore: 0,
};

test('promotions and the inner circle add to the time of a round', () =>
  expect([roundTimeOf(round, false), roundTimeOf(round, true)]).toEqual([5, 8]));

test('hits count while the time runs, and it rests while the player is away', async () => {
  const server = new GameServer();
  const { session } = await startGame([], server, scenes);
  const frames = new Signal<number>();
  const host = session.open('Round', [provide(IFrames, () => frames)]);
  const nodes = await build(session, sceneView('TappingGame/Ferrowyn/MiniGame/scene@.object', tapsParts));
  const view = new TapsGameView(host, nodes);
  const hit = (times = 1) => {
    for (let i = 0; i < times && nodes.hit.enabled; i++) {
      nodes.hit.press!.begin();
      nodes.hit.press!.end();
    }
  };
  const pass = async (ms: number) => {
    for (let left = ms; left > 0; left -= 100) {
      nodes.hit.game.frame(100);
      frames.emit(100);
      await new Promise((done) => void setImmediate(done));
    }
  };

  const played = playRound(host, view, round);
  await pass(3000);
  hit(); // begins
  await pass(3000);
  hit(5); // too early
  await pass(3000);
  hit(8);
  await pass(1000);
  const seen = [nodes.coins.text, nodes.gems.text, nodes.main.find('sphere_2')!.state];
  server.skip(60_000);
  await pass(9000); // nobody is there
  hit(); // goes on, and doesn't count
  hit();
  await pass(5000);
  hit(3); // too late
  expect([await played, seen, nodes.coins.text]).toEqual([9, ['500', '2', 'open'], '750']);
});

test('the server deals a round once, counts no more than a hand can do, and pays once', async () => {
  const server = new GameServer(tapsGameStandIn);
  server.change(giveTapGame);
  const { guid } = await server.ask(TapsGameServer.current);
  const first = { guid, round: 'FREEMIUM' } as const;
  const [dealt, again] = [await server.ask(TapsGameServer.start, first), await server.ask(TapsGameServer.start, first)];
  const before = server.change(({ coins }) => coins);
  const finish = await server.ask(TapsGameServer.finish, { ...first, taps: 1e6 });
  await server.ask(TapsGameServer.finish, { ...first, taps: 3 });
  const won = finish.totalCoinsWinValue + finish.totalJackpotWinValue;
  expect(again).toEqual(dealt);
  expect([
    server.change(({ coins }) => coins) - before,
    server.change((player) => tapGamesOf(player).highScore),
    finish.finalPopupType,
  ]).toEqual([won, 180, 'MAX_CAP']);
  expect((await server.ask(TapsGameServer.current)).roundType).toBe('TRANSITION');
});

test('hits in the seconds that promotions and the inner circle add are paid, too', async () => {
  const server = new GameServer(tapsGameStandIn);
  server.change((player) => {
    giveTapGame(player);
    tapGamesOf(player).game!.isPromo = true;
  });
  const { guid } = await server.ask(TapsGameServer.current);
  const { rewards } = await server.ask(TapsGameServer.start, { guid, round: 'FREEMIUM' });
  const { totalCoinsWinValue } = await server.ask(TapsGameServer.finish, { guid, round: 'FREEMIUM', taps: 216 });
  const shown = rewards.slice(0, 216).filter(({ type }) => type === 'COINS');
  expect(totalCoinsWinValue).toBe(sum(shown.map(({ amount }) => amount)));
});

test('a round tells all the gems that it pays, also those from its spheres', async () => {
  const server = new GameServer(tapsGameStandIn);
  server.change((player) => {
    giveTapGame(player);
    const rewards = [reward('GEMS', 3), ...Array.from({ length: 6 }, () => reward('TILE', 0, 2))];
    tapGamesOf(player).game!.rounds.FREEMIUM = { rewards, jackpot: 0 };
  });
  const { guid } = await server.ask(TapsGameServer.current);
  const gems = () => server.change((player) => amountOf(player, SkuId.GEMS));
  const before = gems();
  const { totalGemsWinValue } = await server.ask(TapsGameServer.finish, { guid, round: 'FREEMIUM', taps: 7 });
  expect([totalGemsWinValue, gems() - before]).toEqual([13, 13]);
});

test('a game begins in the lobby; the second round is a gift the first time, and found again after the page has closed', async () => {
  const server = new GameServer(tapsGameStandIn);
  server.change(giveTapGame);
  const first = await startGame([ferrowynModule], server, scenes);
  await first.tap('closeBtn'); // of the rules
  await first.tap('hitBtn');
  await first.tap('finishBtn');
  await first.see('freeBtn');
  first.session.end();

  const second = await startGame([ferrowynModule], server, scenes);
  await second.tap('finishBtn'); // what the first round has brought
  await second.tap('freeBtn');
  await second.tap('hitBtn');
  await second.tap('finishBtn');
  await expect.poll(async () => (await server.ask(TapsGameServer.current)).roundType).toBe('NONE');
  expect(server.change((player) => amountOf(player, SkuId.COINS))).toBeGreaterThan(1_000_000);
});

test('a golden drum that is paid for stays, whatever another device says, and a second one is coins', async () => {
  const server = new GameServer(tapsGameStandIn);
  server.change(giveTapGame);
  const { guid } = await server.ask(TapsGameServer.current);
  await server.ask(TapsGameServer.start, { guid, round: 'FREEMIUM' });
  await server.ask(TapsGameServer.finish, { guid, round: 'FREEMIUM', taps: 9 });
  server.change((player) => {
    tapGamesOf(player).game!.isOnUs = false;
    const [order] = ordersOn(player, 'FERROWYN_2_PREMIUM');
    deliver(player, asPaid(player, order!));
    expect(asPaid(player, order!).items).toEqual([item(SkuId.COINS, coinsFor(player, order!.cost))]);
  });
  await server.ask(TapsGameServer.reject, { guid });
  expect((await server.ask(TapsGameServer.isPurchased, { guid })).isPurchased).toBe(true);
});

/** The first round is over, and the golden drum for sale. */
async function playFirstRound() {
  const server = new GameServer(tapsGameStandIn, paymentPageStandIn);
  server.change(giveTapGame);
  server.change((player) => (tapGamesOf(player).game!.isOnUs = false));
  const { guid } = await server.ask(TapsGameServer.current);
  await server.ask(TapsGameServer.start, { guid, round: 'FREEMIUM' });
  const finish = await server.ask(TapsGameServer.finish, { guid, round: 'FREEMIUM', taps: 5 });
  return { server, guid, finish };
}

test('a golden drum that is paid after the player has given up its game waits in a new one', async () => {
  const { server, guid } = await playFirstRound();
  const [order] = server.change((player) => ordersOn(player, 'FERROWYN_2_PREMIUM'));
  await server.ask(TapsGameServer.reject, { guid });
  server.change((player) => deliver(player, order!));
  const next = await server.ask(TapsGameServer.current);
  expect([next.roundType, await server.ask(TapsGameServer.isPurchased, next)]).toEqual(['PLAY_FREEMIUM', { isPurchased: true }]);
});

test.each([
  { status: 'RESTRICTED_BY_SERVER', outcome: 'failed', told: ['okBtn'], isOpen: true },
  { status: 'RESTRICTED_BY_CLIENT', outcome: 'failed', told: ['okBtn'], isOpen: true },
  { status: 'OVER', outcome: 'failed', told: ['okBtn'], isOpen: false },
  { status: 'FAILED', outcome: 'failed', told: [], isOpen: true },
  { status: 'CANCELED', outcome: 'closed', told: [], isOpen: true },
  { status: 'COMPLETED', outcome: 'pending', told: ['closeBtn'], isOpen: false },
] as const)(
  '$status, $outcome: the player reads $told.length popups, and can try again: $isOpen',
  async ({ status, outcome, told, isOpen }) => {
    const errors = vi.spyOn(console, 'error').mockReturnValue();
    const { server, guid, finish } = await playFirstRound();
    const { session, tap } = await startGame([], server, scenes);
    const result = { transactionId: '', rewards: [] };
    vi.mocked(buy)
      .mockReset()
      .mockResolvedValueOnce({ ...result, status, outcome })
      .mockResolvedValueOnce({ ...result, status: 'COMPLETED', outcome: 'delivered' });
    const isPlayed = session.show(TapsGameTransition, { guid, finish });
    await tap('buyBtn');
    for (const button of told) await tap(button);
    if (isOpen) await tap('buyBtn');
    expect(await isPlayed).toBe(isOpen);
    expect(vi.mocked(buy).mock.lastCall![2].popups).toBe('NO_POPUPS');
    errors.mockRestore();
  },
);

test('the back button buys nothing where the player is asked whether to leave, and the drum stays on offer', async () => {
  const { server, guid, finish } = await playFirstRound();
  const { session, tap, see, back } = await startGame([], server, scenes);
  vi.mocked(buy).mockReset();
  const isPlayed = session.show(TapsGameTransition, { guid, finish });
  await tap('closeBtn');
  await see('rightBtn');
  await back();
  await tap('closeBtn');
  await tap('rightBtn');
  expect([await isPlayed, vi.mocked(buy).mock.calls]).toEqual([false, []]);
});
