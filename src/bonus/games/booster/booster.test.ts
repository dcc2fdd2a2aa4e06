import { beforeAll, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Unreachable } from '../../../runtime/server.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { amountOf, grant, item } from '../../../stand-in/inventory.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { BonusGames } from '../../api.ts';
import { choose, holdBonusGame } from '../../games.stand-in.ts';
import { bonusGameModule } from '../../module.ts';
import { bonusGameStandIn } from '../../stand-in.ts';
import { offerIn, PARCEL_BTN, SELECTION_POPUP_GEMS_BTN, SELECTION_POPUP_PLAY_BTN } from './model.ts';
import { wildBoostersOf } from './stand-in.ts';

const type = 'HarbourBoosterEpisodes2';

beforeAll(() => import('./game.ts')); // the first game would come late

test.each([
  { taps: ['btn_intro', 'btn_play'], gems: 40, booster: { spins: 10, wilds: 1 }, left: 40 },
  { taps: ['btn_intro', 'btn_store'], gems: 40, booster: { spins: 25, wilds: 3 }, left: 0 },
  { taps: ['btn_intro', 'btn_store', 'btn_noCoinsBack', 'btn_play'], gems: 39, booster: { spins: 10, wilds: 1 }, left: 39 },
  { taps: ['btn_intro', 'btn_back', 'btn_no', 'btn_back', 'btn_yes'], gems: 40, booster: null, left: 40 },
])('$taps with $gems gems bring $booster', async ({ taps, gems, booster, left }) => {
  const server = new GameServer(bonusGameStandIn, currencyStandIn);
  server.change((player) => {
    grant(player, [item(SkuId.GEMS, gems)]);
    holdBonusGame(player, { type, bet: 0, machine: 585 });
  });
  const { session, tap } = await startGame([bonusGameModule], server);
  let isRejected = false;
  session.on(BonusGames.boosterRejected, () => void (isRejected = true));
  const played = session.ask(BonusGames.play, { type, guid: '', skinId: 585, launchMode: 'SLOT_BONUS' });
  for (const node of taps) await tap(node);
  await played;
  const held = server.change((player) => [wildBoostersOf(player)[585], amountOf(player, SkuId.GEMS)]);
  expect([...held, isRejected]).toEqual([booster, left, !booster]);
});

test('a free booster adds its spins to one that was paid for', () => {
  const server = new GameServer(bonusGameStandIn);
  server.change((player) => grant(player, [item(SkuId.GEMS, 40)]));
  for (const choice of [SELECTION_POPUP_GEMS_BTN, SELECTION_POPUP_PLAY_BTN]) {
    server.change((player) => {
      const gameId = holdBonusGame(player, { type, bet: 0, machine: 585 });
      for (const selection of [PARCEL_BTN, choice]) choose(player, gameId, selection);
    });
  }
  expect(server.change((player) => wildBoostersOf(player)[585])).toEqual({ spins: 35, wilds: 3 });
});

test('the gems of an upgrade whose answer was lost are gone from the bar when the game is opened again', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(bonusGameStandIn, currencyStandIn);
  server.change((player) => {
    grant(player, [item(SkuId.GEMS, 40)]);
    holdBonusGame(player, { type, bet: 0, machine: 585 });
  });
  const { session, tap, tappable } = await startGame([bonusGameModule], server);
  const gems = session.get(secondCurrencies);
  await gems.refreshBalance('SILENT');
  const play = () => session.ask(BonusGames.play, { type, guid: '', skinId: 585, launchMode: 'SLOT_BONUS' });
  const losing = play();
  await tap('btn_intro');
  await expect.poll(() => tappable().some((name) => name.endsWith('#btn_store'))).toBe(true); // the next request is the upgrade
  const send = vi.spyOn(server, 'send');
  const work = GameServer.prototype.send.bind(server);
  send.mockImplementationOnce(async (call) => work(call).then(() => Promise.reject(new Unreachable('The answer is lost'))));
  await tap('btn_store');
  await tap('leftBtn');
  await losing;
  const before = gems.getCurrencyBalance('GEMS');
  await play();
  expect([before, gems.getCurrencyBalance('GEMS')]).toEqual([40, 0]);
});

test.each([
  { why: 'a closed parcel', roundId: 0, spins: [10, 25], offer: { initialSpins: 0, addedSpins: 0, upgradedSpins: 0 } },
  { why: 'an upgrade with fewer spins', roundId: 1, spins: [10, 4], offer: { initialSpins: 10, addedSpins: -6, upgradedSpins: 4 } },
])('$why tells what it is', ({ roundId, spins, offer }) => {
  const boosterItemInfos = spins.map((spinLimit, i) => ({ itemId: i + 1, gems: 0, boosterReward: { spinLimit, boosterValue: 1 } }));
  expect(offerIn({ roundId, gameOver: false, boosterItemInfos })).toMatchObject(offer);
});
