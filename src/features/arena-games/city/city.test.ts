import { afterEach, expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { Random } from '../../../runtime/random.ts';
import { Refused, Unreachable } from '../../../runtime/server.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { askedBy } from '../../../stand-in/asker.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { grant, item } from '../../../stand-in/inventory.ts';
import type { Route } from '../../../stand-in/stand-in.ts';
import { hours, minutes } from '../../../stand-in/time.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { paymentPageStandIn } from '../../../store/pages/stand-in.ts';
import { getCoinsAmount, postProcess, SkuId, skuOf } from '../../../store/rewards/api.ts';
import { GlimCity } from './api.ts';
import drawn from './city.scene.ts';
import {
  buildingCards,
  buildIterationReward,
  cardContent,
  type CityState,
  factoryOf,
  isMaxLevelReached,
  iterationsOf,
  nextLevelDiff,
  withFactoryTimes,
} from './model.ts';
import { glimCity } from './module.ts';
import { CityNavigation } from './navigation.ts';
import { ALARM_MODE_TIME, timerMode } from './power-timer.ts';
import { type CityLevel, GlimCityServer } from './server.ts';
import { cityOf, glimCityStandIn } from './stand-in.ts';
import { city, collectFactories, dailyBonusFrom, fillFactory, loadCityState, upgradeFactory } from './state.ts';

function newServer(): GameServer {
  const server = new GameServer(glimCityStandIn, currencyStandIn, paymentPageStandIn);
  // The feature is switched on for the player before any page starts.
  server.change((player) => switchFor(player, { GlimCity: true }));
  return server;
}
// Runs after a failed test as well, so a faked date cannot leak into the next one.
afterEach(() => void vi.useRealTimers());

/** Without moments, which differ by milliseconds. */
const seen = (state: CityState) => [
  state.energyValue,
  state.factories.map(({ currentLevel, producedRewards, levels }) => [currentLevel, producedRewards, levels.map(({ skin }) => skin)]),
];

// Each round makes one move on one page, lets 11 minutes pass and reads the city on another page.
// The next round must find exactly that.
test('the whole city is built by random moves, with a new page after each, and pays what its factories have made', async () => {
  // Only the date is faked; timeouts and promises go on as usual, and the game can run.
  vi.useFakeTimers({ toFake: ['Date'] });
  // The fixed seed gives the same choices on each run, so a failure can be repeated.
  const [server, random] = [newServer(), new Random(7)];
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  // There is nothing to compare with in the first round, hence left starts undefined.
  let [left, paid, lit] = [undefined as unknown, 0, 0];
  // Ends when the levels of all factories add up to 15.
  for (let moves = 0; lit < 15; moves++) {
    // Turns a city that no longer advances into a failure instead of an endless loop.
    expect(moves).toBeLessThan(400);
    const { session } = await startGame([], server);
    const state = (await loadCityState(session))!;
    if (left) expect(seen(state)).toEqual(left);
    const factory = random.pick(state.factories)!;
    const { type } = factory;
    // The next house of this district that can be built, or undefined when there is none.
    const open = buildingCards(state).find((card) => card.type === type && !card.levelModel.isActive && !card.isLocked);
    // The order matters: finished rewards are collected first, then a house is built if the energy
    // suffices, then an idle factory is filled. Only when none of these is possible does the
    // player get 40 energy, so the city cannot get stuck for want of it.
    if (factory.producedRewards.length > 0) paid += getCoinsAmount((await collectFactories(session, [type]))!.collectRewards);
    else if (open && open.levelModel.cost <= state.energyValue) await upgradeFactory(session, type, 'neon');
    else if (factory.currentLevel > 0 && !factory.productionEndTs && factory.iterationsTotalEnergyConsumption <= state.energyValue)
      await fillFactory(session, type, factory.iterationEnergyConsumption, factory.iterationsTotalEnergyConsumption);
    else server.change((player) => grant(player, [item(SkuId.CITY_ENERGY_POINTS_PREMIUM, 40)]));
    // The shown coins are compared only after the wallet has confirmed them with the server.
    await session.get(wallet).confirm();
    expect(session.get(wallet).shown).toBe(coins());
    session.end();

    // The time moves before the second page reads the city, so what was made meanwhile is already
    // part of left.
    vi.setSystemTime(Date.now() + minutes(11));
    const next = await startGame([], server);
    const now = (await loadCityState(next.session))!;
    left = seen(now);
    lit = now.factories.reduce((sum, { currentLevel }) => sum + currentLevel, 0);
    next.session.end();
  }
  // Without this, the comparison below would also hold if nothing had ever been paid.
  expect(paid).toBeGreaterThan(0);
  // Building and filling cost energy, not coins, so the difference is exactly what was collected.
  expect(coins() - before).toBe(paid);
});

test('a house is chosen, dressed and lit', async () => {
  const server = newServer();
  const { session, tap, see, settle } = await startGame([glimCity], server, drawn);
  // Not awaited here: the promise settles only when the arena is closed at the end.
  const visit = session.ask(GlimCity.openArena);
  await tap('sceneInfoPageOnboarding.object#okBtn');
  await tap('openBuildingBtn');
  await tap('buildBtn', 0);
  await tap('skinBtn_garden');
  // The choice has to settle before it is confirmed.
  await settle();
  await tap('sceneChooseDesign@.object#confirmBtn');
  await see('sceneBuilt@.object#okBtn');
  // The server must have the chosen skin, and one house only.
  expect(server.change((player) => cityOf(player).factories.COINS.skins)).toEqual(['garden']);
  await tap('sceneBuilt@.object#okBtn');
  await tap('sceneGlimCityArena@.object#closeBtn');
  expect(await visit).toBe(true);
});

// The routes are called directly, without a page, so that the order of the two devices is exact.
test('a house that is lit on two devices in the same moment is built and paid for once, and the next one can be lit on either', () => {
  const server = newServer();
  // Runs a route as the given session, which is how the server tells the two devices apart.
  const ask = (session: string, { http, base, path }: Pick<Route, 'http' | 'base' | 'path'>, args = {}) =>
    server.change((player) => askedBy({ language: 'en', session }, () => glimCityStandIn[`${http} ${base}/${path}`]!(player, args)));
  const look = (session: string) => ask(session, GlimCityServer.getInfo);
  const light = (session: string) => ask(session, GlimCityServer.upgradeFactory, { type: 'COINS', skin: 'neon' });
  const built = () => server.change((player) => [cityOf(player).factories.COINS.skins.length, cityOf(player).energy]);
  // Both devices have seen the city before either lights a house.
  for (const session of ['phone', 'tablet']) look(session);
  light('phone');
  // Houses and energy after the first light, to show that the refused one changes neither.
  const once = built();
  expect(() => light('tablet')).toThrow(/another device/);
  expect(built()).toEqual(once);
  // Once the tablet has seen the new state, its next light counts as a new house, the second.
  look('tablet');
  light('tablet');
  expect(built()[0]).toBe(2);
});

test('without the server the city stays as it was, and energy is neither spent nor filled twice', async () => {
  // Keeps the expected error out of the output and records it for the check below.
  const errors = vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer();
  const { session } = await startGame([], server);
  await upgradeFactory(session, 'COINS', 'classic');
  const state = (await loadCityState(session))!;
  const { iterationEnergyConsumption: each, iterationsTotalEnergyConsumption: all } = factoryOf(state, 'COINS')!;
  // Both calls start before either is answered; exactly one may succeed.
  const fills = await Promise.all([fillFactory(session, 'COINS', each, all), fillFactory(session, 'COINS', each, all)]);
  expect(fills.filter(Boolean)).toHaveLength(1);
  // Loaded anew, the energy is less by one filling and not by two.
  expect((await loadCityState(session, true))!.energyValue).toBe(state.energyValue - all);
  expect(errors.mock.calls.flat().join()).toContain('Failed to fill factory');
  errors.mockRestore();
});

test('a district runs on the screen, too, although the answer to its energy gets lost', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const server = newServer();
  const { session, tap } = await startGame([], server);
  await upgradeFactory(session, 'COINS', 'classic');
  const { energyValue: before, factories } = (await loadCityState(session))!;
  const { iterationEnergyConsumption: each, iterationsTotalEnergyConsumption: all } = factories.find(({ type }) => type === 'COINS')!;
  const { path } = GlimCityServer.fillFactoryWithEnergy;
  // The request fails as unreachable, so the page cannot know whether the energy was spent.
  server.meanwhile(path, () => Promise.reject(new Unreachable(path)));
  // Awaited only after the tap, since it waits for the player to agree to another try.
  const filling = fillFactory(session, 'COINS', each, all);
  await tap('okBtn'); // then it is asked for once more
  await filling;
  // The total is taken off once, although it was asked for twice.
  await expect.poll(() => session.get(city).value).toMatchObject({ energyValue: before - all, isPending: false });
});

test('what a factory has made is paid once and told, although the answer gets lost', async () => {
  vi.useFakeTimers({ toFake: ['Date'] });
  const server = newServer();
  const { session } = await startGame([], server);
  await upgradeFactory(session, 'COINS', 'classic');
  const { iterationEnergyConsumption: each, iterationsTotalEnergyConsumption: all } = factoryOf((await loadCityState(session))!, 'COINS')!;
  await fillFactory(session, 'COINS', each, all);
  // A day is long enough for the filled factory to have something to collect.
  vi.setSystemTime(Date.now() + hours(24));
  // The page has to learn of the finished rewards before it can collect them.
  await loadCityState(session, true);
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  const { path } = GlimCityServer.collectRewards;
  server.meanwhile(path, () => Promise.reject(new Unreachable(path)));
  // No answer counts as no rewards and fails at the next line.
  const told = (await collectFactories(session, ['COINS']))?.collectRewards ?? [];
  expect(getCoinsAmount(told)).toBeGreaterThan(0);
  // The coins on the server grow by the told amount, so a repeated request pays nothing more.
  expect(coins() - before).toBe(getCoinsAmount(told));
});

test('an answer that tells nothing of the city leaves it as it was, and it is asked for anew', async () => {
  const server = newServer();
  const { session } = await startGame([], server);
  const before = (await loadCityState(session))!;
  // The energy is set to 7 on the server while the answer stays empty; the page can know the 7
  // only by asking again.
  server.answer('glim-city/upgrade', () => {
    server.change((player) => void (cityOf(player).energy = 7));
    return {};
  });
  expect(await upgradeFactory(session, 'COINS', 'classic')).toBeTruthy();
  expect(session.get(city).value).toMatchObject({ energyValue: 7, factories: before.factories.map(({ type }) => ({ type })) });
});

test('a message of a spin does not swallow the answer to a fill', async () => {
  const { session, say } = await startGame([], newServer());
  await upgradeFactory(session, 'COINS', 'classic');
  const state = (await loadCityState(session))!;
  const { iterationEnergyConsumption: each, iterationsTotalEnergyConsumption: all } = factoryOf(state, 'COINS')!;
  // Left open on purpose, so that the message about another district arrives while the answer is
  // pending.
  const filling = fillFactory(session, 'COINS', each, all);
  say('glimCity.factoryTimes', { type: 'GEMS', iterationTime: 5000, productionTime: 9000 });
  await filling;
  const now = session.get(city).value!;
  // Both parts of the answer must be there: the energy that was spent and the end of the
  // production.
  expect([now.energyValue, factoryOf(now, 'COINS')!.productionEndTs]).toEqual([state.energyValue - all, expect.any(Number)]);
});

test('a district that is new to this game has houses to build, too, and energy comes once a day without a word about when', async () => {
  for (const level of ['warn', 'error'] as const) vi.spyOn(console, level).mockReturnValue(); // there are no pictures
  const server = newServer();
  const { state } = await server.ask(GlimCityServer.getInfo);
  const [first] = state!.factories;
  // The houses of the first district are copied under a type that the game does not know.
  const flowers = { ...first, type: 'FLOWERS', levels: first!.levels.map((house) => ({ ...house, type: 'FLOWERS' })) };
  // Without dailyBonusFrom the bonus counts as available, which is checked below as a time in the
  // past.
  server.answer('glim-city/state', () => ({ state: { ...state, dailyBonusFrom: undefined, factories: [first, flowers] } }));
  let isTaken = true; // on another device
  // Refuses until isTaken is cleared, then gives 30.
  server.answer('glim-city/daily-energy', () => {
    if (isTaken) throw new Refused('glim-city/daily-energy', 200, 409);
    return { amount: 30 };
  });
  const { session, tap, see } = await startGame([glimCity], server, drawn);
  const visit = session.ask(GlimCity.openArena);
  await tap('sceneInfoPageOnboarding.object#okBtn');
  // Index 1 is the second district, the flowers.
  expect((await see('openBuildingBtn', 1)).visible).toBe(true);
  expect(dailyBonusFrom(session)).toBeLessThan(Date.now());
  await tap('dailyBonusBtn');
  await expect.poll(async () => (await see('dailyBonusTxt')).text).toBe('city_taken');
  isTaken = false;
  // The first tap may only close the tip.
  await expect.poll(async () => (await tap('dailyBonusBtn'), dailyBonusFrom(session))).toBeGreaterThan(Date.now());
  await tap('sceneGlimCityArena@.object#closeBtn');
  await visit;
});

test('bought energy is there as soon as it is delivered, though no message tells of it', async () => {
  const server = newServer();
  const { session } = await startGame([glimCity], server);
  await loadCityState(session);
  // Changed on the server only, so the page still has the old value until the purchase is
  // processed.
  server.change((player) => void (cityOf(player).energy = 99));
  await postProcess(session, [skuOf(SkuId.CITY_ENERGY_POINTS_PREMIUM, 40)]);
  expect(session.get(city).value!.energyValue).toBe(99);
});

const level = (iterationReward: ReturnType<typeof skuOf>) => ({ iterationRewards: [iterationReward] });
test.each([
  { type: 'COINS', base: skuOf(SkuId.COINS, 12.5), count: 3, gives: { amount: 38, subSkuId: '' }, why: 'small amounts are whole' },
  { type: 'COINS', base: skuOf(SkuId.COINS, 400), count: 3, gives: { amount: 1200, subSkuId: '' }, why: 'times the pieces' },
  { type: 'COINS', base: skuOf(SkuId.COINS, 500.25), count: 2, gives: { amount: 1000.5, subSkuId: '' }, why: 'large ones stay' },
  {
    type: 'CARDS',
    base: skuOf(SkuId.GLIM_CARDS, { totalCount: 2, packageId: 'a' }),
    count: 5,
    gives: { totalCount: 10, packageId: 'a' },
    why: 'a larger pack',
  },
  { type: 'CARDS', base: skuOf(SkuId.WILD_CARD, { amount: 7 }), count: 5, gives: { amount: 5 }, why: 'one wild card a piece' },
] as const)('$count pieces of $base.skuId bring $gives: $why', ({ type, base, count, gives }) => {
  expect(buildIterationReward(level(base), type, count)!.skuData).toEqual(gives);
});

/**
 * Locked, but with nothing named that blocks it; the cases below change one or two of these facts.
 */
const card = { isLocked: true, isCrossDistrictDependencyResolved: true, isBlockedByOwnDistrictBuilding: false, isPreviousLocked: false };
const [dark, built] = [{ isActive: false } as CityLevel, { isActive: true } as CityLevel];
// The order of the checks shows here: a built house is done even if locked, and another district
// is named before the houses of its own.
test.each([
  { is: { ...card, levelModel: built }, content: 'done', why: 'whatever its locks say' },
  { is: { ...card, levelModel: dark, isLocked: false }, content: 'reward', why: 'it can be built' },
  {
    is: { ...card, levelModel: dark, isCrossDistrictDependencyResolved: false, isBlockedByOwnDistrictBuilding: true },
    content: 'district',
    why: 'the other district comes first',
  },
  { is: { ...card, levelModel: dark }, content: 'reward', why: 'nothing blocks it' },
  {
    is: { ...card, levelModel: dark, isBlockedByOwnDistrictBuilding: true, isPreviousLocked: true },
    content: 'buildings',
    why: 'several stand before it',
  },
  { is: { ...card, levelModel: dark, isBlockedByOwnDistrictBuilding: true }, content: 'closed', why: 'it is the next but one' },
])('a card shows "$content": $why', ({ is, content }) => {
  expect(cardContent(is)).toBe(content);
});

test('energy has room for more with each level, up to the last', () => {
  const fuel = {
    levels: [
      { id: 1, cap: 60 },
      { id: 2, cap: 80 },
    ],
    lastUpdateSource: '',
    capDelta: 0,
  };
  // From level 1 to 2 the room grows by 80 - 60 = 20; at level 2 there is no next one, so the
  // difference is 0.
  const facts = [1, 2].map((currentLevel) => ({ ...fuel, currentLevel })).map((one) => [nextLevelDiff(one), isMaxLevelReached(one)]);
  expect(facts).toEqual([
    [20, false],
    [0, true],
  ]);
});

test('the timer warns when the last minutes begin', () => {
  // The limit itself already belongs to the alarm, and 0 already means no energy.
  expect([ALARM_MODE_TIME + 1, ALARM_MODE_TIME, 1, 0, -5].map(timerMode)).toEqual(['regular', 'alarm', 'alarm', 'noEnergy', 'noEnergy']);
});

test('hurrying a factory that the city lacks changes nothing, and the last stage gone is none', async () => {
  const { session } = await startGame([], newServer());
  const state = (await loadCityState(session))!;
  // The very same object comes back, not an equal copy.
  expect(withFactoryTimes(state, 'BEES', 0, 1, 2)).toBe(state);
  // Both times are counted from the moment given: 10 + 1 = 11 and 10 + 2 = 12.
  expect(factoryOf(withFactoryTimes(state, 'COINS', 10, 1, 2), 'COINS')).toMatchObject({
    currentIterationEndTime: 11,
    productionEndTs: 12,
  });
  expect(iterationsOf(factoryOf(state, 'COINS')!)).toBe(4);
  const way = new CityNavigation();
  way.pushStage('FUEL_MENU');
  const stages = [way.currentStage];
  // The second round pops when no stage is left and must still give NONE.
  for (let i = 0; i < 2; i++) {
    way.popStage();
    stages.push(way.currentStage);
  }
  expect(stages).toEqual(['FUEL_MENU', 'NONE', 'NONE']);
});
