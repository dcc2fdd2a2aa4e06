import { afterEach, expect, test, vi } from 'vitest';
import { SceneNode } from '../../engine/nodes/node.ts';
import { TimeChallenges } from '../../features/events/time-challenges/api.ts';
import { timeChallengesStandIn } from '../../features/events/time-challenges/stand-in.ts';
import { Recovery } from '../../features/shared/recovery/api.ts';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { Ads, type AdOpportunityInfo, noAdReward } from '../../offers/ads/api.ts';
import { answer, isServed } from '../../runtime/bus.ts';
import { Random } from '../../runtime/random.ts';
import { IGamerSettings } from '../../runtime/settings.ts';
import { switchFor } from '../../stand-in/flags.ts';
import { grant, item } from '../../stand-in/inventory.ts';
import type { Player } from '../../stand-in/player.ts';
import { read } from '../../stand-in/testkit.ts';
import { recoveredPayments } from '../../store/api.ts';
import { currencyStandIn } from '../../store/balance/stand-in.ts';
import type { PageOption } from '../../store/pages/api.ts';
import { paymentPageStandIn } from '../../store/pages/stand-in.ts';
import { PaymentServer } from '../../store/payments/server.ts';
import { paymentStandIn } from '../../store/payments/stand-in.ts';
import { getCoinsAmount, skuOf, SkuId } from '../../store/rewards/api.ts';
import { deliversNothing } from '../../store/testkit.ts';
import { heroGames } from '../hero-games/module.ts';
import { heroGamesStandIn } from '../hero-games/stand-in.ts';
import { ActChallenge } from './act-challenge.ts';
import { AdStates, reportOpportunity } from './ads.ts';
import { Elevator } from './api.ts';
import { type Bomb, waysToPick } from './extra-pick.ts';
import { buildCombinations, buildFloors, buildItems, maxCoinsText, buildSummary } from './model.ts';
import { elevatorModule } from './module.ts';
import { noteExtraPick } from './paid-pick.ts';
import drawnPopups from './popups.scene.ts';
import drawnRide from './ride.scene.ts';
import { DashesInfoServer, ElevatorServer } from './server.ts';
import { actChallengeKey, adPlacement, assetKeyPerConfig, castleRide } from './settings.ts';
import { elevatorStandIn, giveExtraPick, holdRide, meetBomb, ridesOf } from './stand-in.ts';

afterEach(() => void vi.restoreAllMocks());

const services = [elevatorStandIn, heroGamesStandIn, paymentPageStandIn, currencyStandIn, timeChallengesStandIn];

/** The page as it opens for a player who knows the lift. */
async function open(server: GameServer) {
  const game = await startGame([heroGames, elevatorModule], server, [...drawnRide, ...drawnPopups]);
  for (const tutorial of ['info', 'bombs', 'grab_and_go', 'act_challenge', 'extra_pick'])
    game.session.get(IGamerSettings).set(`tutorial_elevator_${tutorial}`, 'done');
  await expect.poll(() => isServed(game.session, Elevator.start)).toBe(true);
  const ride = () => game.session.ask(Elevator.start, { ...castleRide, activationSource: 'REWARD' });
  /** Waits until one of these can be tapped. */
  const oneOf = async (...ids: string[]) => {
    const now = () => {
      const names = game.tappable();
      return ids.find((id) => names.some((name) => name.endsWith(`#${id}`)));
    };
    let found: string | undefined;
    await expect.poll(() => (found = now())).toBeDefined();
    return found!;
  };
  return { ...game, ride, oneOf };
}
function serverWith(give: (player: Player) => string) {
  const server = new GameServer(...services);
  const gameId = server.change(give);
  return { server, gameId, state: () => server.ask(ElevatorServer.state, { gameId }) };
}

test('a ride to the top by any doors, with a new page now and then, pays what it has brought', async () => {
  const random = new Random(7);
  const { server, gameId, state } = serverWith((player) => {
    for (let picks = 0; picks < 9; picks++) giveExtraPick(player);
    return holdRide(player);
  });
  const coins = () => server.change((player) => player.coins);
  const before = coins();
  let page = await open(server);
  let riding = page.ride();
  for (let step = 1; ; step++) {
    const asked = await page.oneOf('startBtn', 'noThanksBtn', 'okBtn', 'doorBtn');
    const stood = await state();
    const doors = page.screen.game.screen.all(SceneNode).filter(({ id }) => id === 'doorBtn');
    const closed = doors.flatMap(({ enabled }, row) => (enabled ? row : []));
    if (asked === 'noThanksBtn' && stood.gameStep !== 'WAIT_BUY_EXTRA_PICK') {
      await page.settle(); // the panel is on its way out
      continue;
    }
    await page.tap(asked, asked === 'doorBtn' ? random.pick(closed) : undefined);
    if (asked === 'okBtn') {
      expect([await riding, coins() - before]).toEqual([true, getCoinsAmount(stood.rewards)]);
      break;
    }
    if (asked !== 'startBtn') await expect.poll(state).not.toEqual(stood);
    if (step % 5 > 0) continue;
    riding.catch(() => {});
    page.session.end();
    page = await open(server);
    riding = page.ride();
  }
  await expect(server.ask(ElevatorServer.collect, { gameId })).rejects.toThrow(/No ride/);
});

test.each([
  { level: 3, gameStep: 'WAIT_BUY_EXTRA_PICK', why: 'there is nothing to lose' },
  { level: 8, gameStep: 'PICK', why: 'the next door could hide a bomb, and cost the ride' },
])('on the golden floor $level, one more door is for sale or not: $why', async ({ level, gameStep }) => {
  const { server, gameId, state } = serverWith((player) => holdRide(player, 'FREEMIUM', level));
  const isPrize = ({ feature }: { readonly feature: number }) => feature < 4;
  const itemId = server.change((player) => ridesOf(player).held[0]!.floors[level]!.doors.findIndex(isPrize));
  await server.ask(ElevatorServer.play, { gameId, itemId });
  expect((await state()).gameStep).toBe(gameStep);
});

test('two quick taps open one door', async () => {
  const { server } = serverWith((player) => holdRide(player, 'FREEMIUM', 1));
  const { ride, see, screen, oneOf } = await open(server);
  void ride();
  await oneOf('doorBtn');
  await see('doorBtn');
  for (const { press } of screen.game.screen
    .all(SceneNode)
    .filter(({ id }) => id === 'doorBtn')
    .slice(0, 2)) {
    press!.begin();
    press!.end();
  }
  await oneOf('doorBtn');
  expect(server.calls.filter((path) => path.endsWith('/play'))).toHaveLength(1);
});

test('a pick that is neither paid nor watched leaves the bomb where it was', async () => {
  const { server, gameId, state } = serverWith((player) => meetBomb(player));
  const { session, ride, tap, oneOf } = await open(server);
  answer(Ads, {
    rewardsState: async () => ({ ...noAdReward, isReady: true, expiration: Infinity, adUnitId: 'film' }),
    showRewardedAd: async () => 'AD_SKIPPED' as const,
  })(session);
  const stood = await state();
  const riding = ride();
  await tap('watchAdBtn');
  await tap('keepPlayingBtn'); // nobody sells here
  await oneOf('giveUpBtn');
  await expect(server.ask(ElevatorServer.confirmExtraPick, { gameId, paidBy: 'GEMS' })).rejects.toThrow(/not paid/);
  expect(await state()).toEqual(stood);

  // What was paid while the page was away is there at the next start.
  server.change(giveExtraPick);
  session.end();
  await riding.catch(() => {});
  const again = await open(server);
  void again.ride();
  await again.oneOf('doorBtn');
  expect(await state()).toMatchObject({ level: stood.level, gameStep: 'PICK', rewards: stood.rewards });
});

test('a pick that is paid and on its way is not sold again', async () => {
  const server = new GameServer(...services, paymentStandIn);
  server.change((player) => {
    grant(player, [item(SkuId.GEMS, 500)]);
    meetBomb(player);
  });
  deliversNothing(server);
  const { ride, tap } = await open(server);
  const riding = ride();
  await tap('keepPlayingBtn');
  await tap('scenePaymentResultPopup@.object#okBtn');
  expect(await riding).toBe(false);
  const again = ride();
  await tap('scenePaymentResultPopup@.object#okBtn');
  expect([await again, server.calls.filter((path) => path === PaymentServer.create.path).length]).toEqual([false, 1]);
});

test.each([
  { pageType: 'SHINY_SHOW_EXTRA_PICK', doorOpens: true },
  { pageType: 'GACHA_GAME_EXTRA_PICKS', doorOpens: false },
])(
  'a pick that was ordered, and came as $pageType while the page was away, is not sold again: $doorOpens',
  async ({ pageType, doorOpens }) => {
    const { server, gameId } = serverWith((player) => meetBomb(player));
    const { session, ride, oneOf } = await open(server);
    // This server never says that a pick is paid.
    const { base, path } = ElevatorServer.state;
    const state = (player: Player) => elevatorStandIn[`GET ${base}/${path}`]!(player, { gameId }) as object;
    server.answer(path, () => ({ ...server.change(state), isExtraPickPaid: false }));
    noteExtraPick(session, gameId, 'ORDERED');
    server.change(giveExtraPick);
    session.get(recoveredPayments).emit({ extra: { pageType } } as never);
    void ride();
    expect(await oneOf('doorBtn', 'giveUpBtn')).toBe(doorOpens ? 'doorBtn' : 'giveUpBtn');
  },
);

test.each([
  { why: 'all is allowed', says: {}, gems: true, ad: true },
  { why: 'a player who learns what a bomb is sees no film', says: {}, isTutorial: true, gems: true, ad: false },
  { why: 'no pick may be taken now', says: { extraPickAllowed: false }, gems: false, ad: false },
  { why: 'the ride has no picks left', says: { extraPicksLeft: 0 }, gems: false, ad: false },
])('another pick, for gems $gems, for a film $ad: $why', async ({ says, isTutorial, gems, ad }) => {
  const { server, state } = serverWith((player) => meetBomb(player));
  const { session } = await open(server);
  answer(Ads, { rewardsState: async () => ({ ...noAdReward, isReady: true, expiration: Infinity }) })(session);
  const stood = await state();
  const bomb = { state: { ...stood, info: { ...stood.info, ...says } }, ads: new AdStates(session) } as Bomb;
  expect(await waysToPick(bomb, { cost: 40 } as PageOption, isTutorial)).toEqual({ gems, ad });
});

test('a ride that was left asks before it goes on', async () => {
  const { gameId, server } = serverWith((player) => holdRide(player, 'FREEMIUM', 2));
  const { session, tap, settle, tappable } = await open(server);
  const recoverableTypes = [`ELEVATOR:${gameId}`];
  session.publish(Recovery.publishRecoverableTypes, { recoverableTypes });
  await tap('exitBtn');
  await settle();
  session.publish(Recovery.publishRecoverableTypes, { recoverableTypes });
  await settle();
  expect(tappable()).toEqual([]);
});

test('who gives up at a bomb is asked once more, and then the ride is over', async () => {
  const { server, state } = serverWith((player) => {
    switchFor(player, { glimShowMiniGameHoldOn: true });
    return meetBomb(player);
  });
  const { ride, tap } = await open(server);
  const riding = ride();
  await tap('giveUpBtn');
  await tap('stayBtn');
  await tap('giveUpBtn');
  await tap('leaveBtn');
  await tap('sceneLosePopup@.object#okBtn');
  expect(await riding).toBe(true);
  await expect(state()).rejects.toThrow(/No ride/);
});

test('a film is asked for once on each floor, and its offer tells what else can be tapped', async () => {
  const { session } = await open(new GameServer(...services));
  const [asked, shown]: [unknown[], AdOpportunityInfo[]] = [[], []];
  answer(Ads, {
    rewardsState: async (_, place) => (
      asked.push(place.featureAdditionalData),
      { ...noAdReward, isReady: true, expiration: Infinity, adUnitId: 'film' }
    ),
    opportunityShown: async (_, info) => void shown.push(info),
  })(session);
  const ads = new AdStates(session);
  await reportOpportunity(session, ads, { triggerType: 'bomb_pick', level: 6, gems: 50 });
  await reportOpportunity(session, ads, { triggerType: 'bomb_pick', level: 6, gems: -1 });
  await ads.at(adPlacement, 7);
  expect([asked, shown.map(({ popupAdditionalData }) => popupAdditionalData)]).toEqual([
    [{ level: 6 }, { level: 7 }],
    [
      { CTA_count: 3, CTA_types: 'skip,AD,gems', CTA_values: 'null,null,50' },
      { CTA_count: 2, CTA_types: 'skip,AD', CTA_values: 'null,null' },
    ],
  ]);
});

test('the act is read once, and again when somebody wants it fresh', async () => {
  const server = new GameServer(...services);
  const act = new ActChallenge((await open(server)).session);
  let progress = 3;
  server.answer(TimeChallenges.get.path, () => ({ challenge: { progress: progress++, target: 25 } }));
  expect(
    [await act.getProgress(), await act.getProgress(), await act.refreshProgress(), await act.getProgress()].map((now) => now?.progress),
  ).toEqual([3, 3, 4, 4]);
  expect(await server.ask(TimeChallenges.get, { key: actChallengeKey })).toMatchObject({ challenge: { target: 25 } });
});

test('whether an act is on stands unwrapped in the answer of its service', async () => {
  expect(await read(DashesInfoServer.info, {}, { status: 'ACTIVE' })).toEqual({ status: 'ACTIVE' });
});

test('a building with special floors is told from the top down', () => {
  const specialLevels = [
    { level: 3, type: 'gold' },
    { level: 9, type: 'shiny' },
    { level: 2, type: 'constructor' },
  ];
  const floors = buildFloors({ specialLevels, freemiumLevelMaxId: 4, premiumLevelMaxId: 9 });
  expect(floors.map(({ level, type }) => (type === 'REGULAR' ? level : type))).toEqual(['SHINY', 8, 7, 6, 5, 4, 'GOLD', 2, 1, 0]);
  expect(buildFloors({ specialLevels: [], freemiumLevelMaxId: 0, premiumLevelMaxId: 0 })).toHaveLength(1);
});

test('doors, prizes and rewards are read from what the server says', () => {
  const info = { active: true, feature: undefined, groupId: 2 };
  const items = [
    { itemId: 0, info: { ...info, characteristic: 'PAID' } },
    { itemId: 1, info: { ...info, characteristic: 'x' } },
  ];
  expect(buildItems(items, 0).map(({ isLastPicked, kind }) => [isLastPicked, kind])).toEqual([
    [true, 'PAID'],
    [false, 'UNDEFINED'],
  ]);
  expect(buildItems(items).some(({ isLastPicked }) => isLastPicked)).toBe(false);
  expect(buildCombinations([{ combinationId: 4, features: [], rewards: [] }])).toEqual([
    { reward: undefined, combinationId: 4, featureId: -1, isMatched: false },
  ]);
  const rewards = [skuOf(SkuId.COINS, 1500), skuOf(SkuId.GEMS, 3), skuOf(SkuId.COINS, 900)];
  const summary = (type?: string) => buildSummary(rewards, type).map(({ value, isHighlighted }) => [value, isHighlighted]);
  expect([summary(''), summary(SkuId.GEMS)]).toEqual([
    [
      ['2.4K', false],
      ['3', false],
    ],
    [
      ['2.4K', false],
      ['3', true],
    ],
  ]);
});

test('a building without a key has no pictures of its own, and one without a label those of the usual ride', () => {
  const warned = vi.spyOn(console, 'warn').mockReturnValue();
  expect([assetKeyPerConfig('   ', 'premium'), assetKeyPerConfig('castle', ''), assetKeyPerConfig('castle', 'PREMIUM')]).toEqual([
    '',
    'castle-freemium',
    'castle-premium',
  ]);
  expect(warned.mock.calls.map(([line]) => String(line).split('-: ')[1])).toEqual([
    'GetAssetKeyPerConfig : Asset key is undefined or empty.',
    'Missing configuration label! Switched to default.',
  ]);
  expect([maxCoinsText({ clientInfo: { assetKey: '', maxCoinsReward: 1_234_567, showMaxCoinsReward: true } }), maxCoinsText({})]).toEqual([
    '1,234,567',
    '',
  ]);
});
