import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { DiceBonus } from '../../../lobby/bottom-bar/api.ts';
import { Random } from '../../../runtime/random.ts';
import { type BonusType, SkuId } from '../../../runtime/server/kinds.ts';
import { coinsFor } from '../../../stand-in/economy.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import { asPaid, deliver, ordersOn } from '../../../stand-in/sales.ts';
import { repeatChance } from '../../../stand-in/testkit.ts';
import { days } from '../../../stand-in/time.ts';
import { buy } from '../../../store/api.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { buysFrom } from '../../../store/testkit.ts';
import { timeBonusInfo } from '../../../store/time-bonuses/api.ts';
import { TimeBonusServer } from '../../../store/time-bonuses/server.ts';
import { timeBonusStandIn } from '../../../store/time-bonuses/stand-in.ts';
import { UserBonusServer } from '../../../store/user-bonuses/server.ts';
import { heldBonuses, userBonusStandIn } from '../../../store/user-bonuses/stand-in.ts';
import scenes from './dice.scene.ts';
import { pipvaultBonus } from './module.ts';
import { buildRingMultipliers } from './rings.ts';
import { getPipvaultSettings } from './roll.ts';
import { diceOf, extraWinOf } from './stand-in.ts';
import { PipvaultWinningPopup } from './winning-popup.ts';

vi.mock('../../../store/api.ts', async (original) => {
  const real = await original<{ readonly buy: typeof buy }>();
  return { ...real, buy: vi.fn<typeof buy>(real.buy) };
});

const faces = [10, 20, 30, 40, 50, 60, 70].map((multiplier, i) => ({ id: i + 1, multiplier }));

test.each([
  { rolled: 1, rings: [10, 20, 30, 40, 50, 60, 70, 0], why: 'a face without a multiplier counts 0' },
  { rolled: 3, rings: [30, 40, 10, 20, 70, 0, 50, 60], why: 'both rings start at the rolled face' },
  { rolled: 6, rings: [60, 50, 0, 70, 20, 10, 40, 30], why: 'on its head, left and right change places' },
])('$rings lie round face $rolled: $why', ({ rolled, rings }) => {
  expect(buildRingMultipliers(faces, rolled)).toEqual(rings);
});

test.each([
  { rolls: [2], wins: '' },
  { rolls: [8, 8], wins: 'DOUBLE' },
  { rolls: [3, 8, 8], wins: 'DOUBLE' },
  { rolls: [8, 8, 8], wins: 'TRIPLE' },
  { rolls: [1, 2, 8], wins: 'STRAIGHT' },
  { rolls: [8, 2, 1], wins: '' },
  { rolls: [2, 8], wins: '' },
])('rolling $rolls wins $wins', ({ rolls, wins }) => expect(extraWinOf(rolls)).toBe(wins));

test('rolls are alike by the numbers that the player has seen, not by their places on a die that is another now', async () => {
  const server = new GameServer(timeBonusStandIn, userBonusStandIn);
  server.change((player) => (grant(player, [item(SkuId.PIPVAULT, { durationSec: 1e6 })]), (diceOf(player).hasDeluxe = true)));
  const chance = vi.spyOn(Random.prototype, 'nextDouble').mockReturnValue(0); // always the first face
  const rolls: unknown[] = [];
  for (const bonusTypeId of ['PIPVAULT_DELUXE', 'PIPVAULT', 'PIPVAULT'] as const) {
    server.skip(days(1));
    rolls.push(await server.ask(TimeBonusServer.process, { bonusTypeId }));
    const [bonus] = server.change((player) => heldBonuses(player, bonusTypeId));
    await server.ask(UserBonusServer.collect, { bonusId: bonus!.bonusId, source: undefined });
  }
  chance.mockRestore();
  expect(rolls).toMatchObject(['', '', 'DOUBLE'].map((additionalWinType) => ({ additionalWinType })));
});

test('rolls from before the server kept their numbers still count', async () => {
  const server = new GameServer(timeBonusStandIn, userBonusStandIn);
  server.change((player) => (grant(player, [item(SkuId.PIPVAULT, { durationSec: 1e6 })]), (diceOf(player).rolled = [0, 0])));
  const chance = vi.spyOn(Random.prototype, 'nextDouble').mockReturnValue(0);
  server.skip(days(1));
  const roll = await server.ask(TimeBonusServer.process, { bonusTypeId: 'PIPVAULT' });
  chance.mockRestore();
  expect(roll).toMatchObject({ additionalWinType: 'TRIPLE' });
});

test('the server rolls once: after two quick taps and a page that was closed, the same roll is there, and paid once', async () => {
  const server = new GameServer(timeBonusStandIn, userBonusStandIn, paymentPageStandIn);
  server.change((player) => grant(player, [item(SkuId.PIPVAULT, { durationSec: 7200 })]));
  const before = server.change(({ coins }) => coins);
  const rolled = () => server.change((player) => [...diceOf(player).rolled]);
  const open = async () => {
    const game = await startGame([pipvaultBonus], server, scenes);
    const played = game.session.ask(DiceBonus.play, { bonusTypeId: 'PIPVAULT' }).catch(() => 'the page has closed');
    return { ...game, played };
  };

  const closed = await open();
  await closed.tap('rollBtn');
  await closed.see('collectBtn');
  const roll = rolled();
  closed.session.end();

  const { played, tap, see } = await open();
  await tap('rollBtn');
  await see('collectBtn');
  await tap('collectBtn');
  expect([await played, rolled(), server.calls.filter((path) => path === 'bonuses/collect')]).toEqual([true, roll, ['bonuses/collect']]);
  expect(server.change(({ coins }) => coins)).toBeGreaterThan(before);
});

test('an extra win is counted onto the plain one, up to what is paid', async () => {
  const { session, see } = await startGame([], new GameServer(timeBonusStandIn), scenes);
  const settings = (await getPipvaultSettings(session, 'PIPVAULT'))!;
  const roll = { bonusId: '1', faces: [1, 1], additionalWinType: 'DOUBLE', multiplier: 1, coins: 1500 };
  session.start((me) => me.show(PipvaultWinningPopup, { roll, settings, multipliers: [], plainWin: 1000, isDeluxe: false }));
  await expect.poll(async () => (await see('winTxt')).text).toBe('1,500');
});

test.each(['rollBtn', 'deluxeBtn'])(
  '%s: who has rolled the die on another device meanwhile reads so, and the game closes',
  async (button) => {
    vi.spyOn(console, 'error').mockReturnValue();
    const server = new GameServer(timeBonusStandIn, userBonusStandIn, paymentPageStandIn);
    server.change((player) => grant(player, [item(SkuId.PIPVAULT, { durationSec: 7200 })]));
    const { session, tap, see } = await startGame([pipvaultBonus], server, scenes);
    const isPlayed = session.ask(DiceBonus.play, { bonusTypeId: 'PIPVAULT' });
    await see(button);
    await server.ask(TimeBonusServer.process, { bonusTypeId: 'PIPVAULT' });
    const [bonus] = server.change((player) => heldBonuses(player, 'PIPVAULT'));
    await server.ask(UserBonusServer.collect, { bonusId: bonus!.bonusId, source: undefined });
    await session.get(timeBonusInfo).refresh();
    await tap(button);
    expect((await see('bodyTxt')).text).toBe('popups_message_Refused');
    await tap('okBtn');
    expect([await isPlayed, server.calls.includes('transaction/createTransaction.do')]).toEqual([false, false]);
  },
);

test('who pays for the deluxe die while another device rolls the plain one reads that it is theirs, and keeps it for the next roll', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = new GameServer(timeBonusStandIn, userBonusStandIn, paymentPageStandIn);
  server.change((player) => grant(player, [item(SkuId.PIPVAULT, { durationSec: 7200 })]));
  const { session, tap, see } = await startGame([pipvaultBonus], server, scenes);
  const isPlayed = session.ask(DiceBonus.play, { bonusTypeId: 'PIPVAULT' });
  vi.mocked(buy).mockImplementationOnce(async (...order) => {
    const result = await buysFrom(server)(...order);
    await server.ask(TimeBonusServer.process, { bonusTypeId: 'PIPVAULT' });
    return result;
  });
  await tap('deluxeBtn');
  expect((await see('mainBenefitTxt')).text).toBe('yourPurchaseWentThroughPipvaultText');
  await tap('collectBtn');
  expect([await isPlayed, server.change((player) => diceOf(player).hasDeluxe)]).toEqual([false, true]);
});

test('who pays for the deluxe die on two devices gets coins for the second one', () => {
  const server = new GameServer(timeBonusStandIn, userBonusStandIn);
  server.change((player) => {
    const [order] = ordersOn(player, 'PIPVAULT_DELUXE');
    const first = asPaid(player, order!);
    deliver(player, first);
    expect([first.items, asPaid(player, order!).items]).toEqual([order!.items, [item(SkuId.COINS, coinsFor(player, order!.cost))]]);
  });
});

test.each([7, 60, 150])('at level %i the deluxe die brings on average what its price is worth, or a few times that', async (level) => {
  repeatChance();
  const server = new GameServer(timeBonusStandIn, userBonusStandIn);
  const rolls = 200;
  server.change((player) => void (player.level = level));
  const before = server.change(({ coins }) => coins);
  for (let i = 0; i < rolls; i++) {
    server.skip(days(1));
    server.change((player) => deliver(player, ordersOn(player, 'PIPVAULT_DELUXE')[0]!));
    await server.ask(TimeBonusServer.process, { bonusTypeId: 'PIPVAULT_DELUXE' });
    const [bonus] = server.change((player) => heldBonuses(player, 'PIPVAULT_DELUXE'));
    await server.ask(UserBonusServer.collect, { bonusId: bonus!.bonusId, source: undefined });
  }
  const share = server.change((player) => (player.coins - before) / rolls / coinsFor(player, 1.99));
  expect(share).toBeGreaterThan(1);
  expect(share).toBeLessThan(5);
});

test('a deluxe die whose payment comes only after the plain one was rolled is there for the next bonus, with its joker', async () => {
  const server = new GameServer(timeBonusStandIn, userBonusStandIn);
  const [order] = server.change(
    (player) => (grant(player, [item(SkuId.PIPVAULT, { durationSec: 1e5 })]), ordersOn(player, 'PIPVAULT_DELUXE')),
  );
  const play = async (bonusTypeId: BonusType) => {
    server.skip(days(1));
    const roll = await server.ask(TimeBonusServer.process, { bonusTypeId });
    if (bonusTypeId === 'PIPVAULT_DELUXE') expect(roll).toMatchObject({ multiplier: 2 });
    const [bonus] = server.change((player) => heldBonuses(player, bonusTypeId));
    return () => server.ask(UserBonusServer.collect, { bonusId: bonus!.bonusId, source: undefined });
  };
  const collectPlain = await play('PIPVAULT');
  server.change((player) => deliver(player, order!));
  await collectPlain();
  const isKept = server.change((player) => diceOf(player).hasDeluxe);
  await (
    await play('PIPVAULT_DELUXE')
  )();
  expect([isKept, server.change((player) => diceOf(player).hasDeluxe)]).toEqual([true, false]);
});

test('the bonus that the player sees can be collected although a booster has made it another', async () => {
  const server = new GameServer(timeBonusStandIn, userBonusStandIn);
  const { session } = await startGame([], server, scenes);
  const { currentBonus } = await session.ask(TimeBonusServer.info);
  server.change((player) => grant(player, [item(SkuId.PIPVAULT, { durationSec: 7200 })]));
  const asked = (bonusTypeId: BonusType) =>
    session.ask(TimeBonusServer.process, { bonusTypeId }).then(
      () => 'played',
      () => 'refused',
    );
  expect([currentBonus.bonusTypeId, await asked('SPECIAL_BONUS'), await asked('PIPVAULT')]).toEqual(['SPECIAL_BONUS', 'played', 'refused']);
});
