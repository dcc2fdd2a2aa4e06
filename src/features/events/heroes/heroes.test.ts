import { expect, test, vi } from 'vitest';
import { IFeatureProvider, startModule } from '../../../framework/feature.ts';
import { offer } from '../../../framework/screen/outlets.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { IUIFactory } from '../../../framework/views/view.ts';
import { anchorWidget } from '../../../framework/widgets/tile.ts';
import { Lobby } from '../../../lobby/api.ts';
import { type AntebetState, Machines, MachineRightSlot } from '../../../machine/api.ts';
import { answerBetRequests } from '../../../machine/bet-requests.ts';
import { sitDownAt } from '../../../machines/testkit.ts';
import { answer } from '../../../runtime/bus.ts';
import { clock } from '../../../runtime/clock.ts';
import type { Host } from '../../../runtime/host.ts';
import { provide } from '../../../runtime/inject.ts';
import { SkuId } from '../../../runtime/server/kinds.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { amountOf, charge, grant, item } from '../../../stand-in/inventory.ts';
import { days } from '../../../stand-in/time.ts';
import { secondCurrencies } from '../../../store/balance/api.ts';
import { currencyStandIn } from '../../../store/balance/stand-in.ts';
import { rememberBet } from '../../../store/bets/stand-in.ts';
import { InGameStore } from '../../in-machine/in-game-store/api.ts';
import { PetBook } from '../pet-book/api.ts';
import { GlimHeroes, isFeatureTurnedOn } from './api.ts';
import { coinFly } from './coin-fly.ts';
import { glimHeroesModule } from './module.ts';
import { featureState } from './opt-in.ts';
import { calculateFakeReelsProbability, calculateWidgetIndicatorProbability } from './probability.ts';
import { GlimHeroesService, glimHeroes } from './season.ts';
import { GlimHeroesServer } from './server.ts';
import { isSetNearlyFull } from './side-panel.ts';
import { heroesStandIn } from './stand-in.ts';
import { switcherStateOf, timerInfoOf } from './widget.ts';

const machine = 571;
function newServer(): GameServer {
  const server = new GameServer(heroesStandIn);
  server.change((player) => {
    player.level = 120;
    switchFor(player, { glimHeroes: true, DormantsManagement: true, vevuDisableAntebetOnSeasonStart: true });
  });
  return server;
}
async function enter() {
  const server = newServer();
  const game = await startGame([], server);
  const asked: string[] = [];
  answer(Machines, {
    antebetStates: (_, states: readonly AntebetState[]) =>
      asked.push(states.map(({ enabled, antebetFeatureName }) => `${antebetFeatureName} ${enabled}`).join()) > 0,
  })(game.session);
  return { ...game, server, asked, service: game.session.get(glimHeroes) };
}

test('the raised bet is asked for once, and again only if somebody insists', async () => {
  const { service, asked } = await enter();
  await service.switchAntebetFeature(true);
  await service.switchAntebetFeature(true);
  await service.switchAntebetFeature(true, true);
  expect(asked).toEqual(['glimheroes true', 'glimheroes true']);
});

test('a new season switches the raised bet off, once', async () => {
  const { service, asked, server, session } = await enter();
  await service.enter();
  await service.switchAntebetFeature(true);
  asked.length = 0;
  await service.refresh();
  expect([asked, session.get(isFeatureTurnedOn).value]).toEqual([[], true]);
  server.skip(days(28));
  await service.refresh();
  expect([asked, session.get(isFeatureTurnedOn).value]).toEqual([['glimheroes false'], false]);
});

test.each<[string, (server: GameServer, module: Host) => unknown]>([
  [
    'its time is up',
    (server) => {
      server.change((player) => switchFor(player, { glimHeroes: false })); // no other one follows
      server.skip(days(28));
    },
  ],
  ['its flag goes, and the module with it', (_, module) => module.end()],
])('nobody goes on at the raised bet when the season ends over their machine: %s', async (_, end) => {
  const server = newServer();
  const { session, leaveLobby } = await startGame([], server);
  session.get(isFeatureTurnedOn).value = true;
  await session.get(glimHeroes).enter(machine); // the season is no news
  session.get(isFeatureTurnedOn).value = true;
  const { slot } = await sitDownAt(machine, 1, undefined, { antebets: { glim_heroes: 0.25 } });
  const { baseBet } = slot.smartBet.currentBet;
  const betTimes = () => slot.smartBet.currentBet.totalBet / baseBet;
  leaveLobby();
  answerBetRequests(session, slot, slot.smartBet, () => ({ ...slot.smartBet.info, baseTotalBet: baseBet }));
  const module = (await startModule(session, glimHeroesModule))!;
  await expect.poll(betTimes).toBe(1.25);
  await end(server, module);
  await expect.poll(betTimes).toBe(1);
});

test('the season of another feature counts as none', async () => {
  const { service, session } = await enter();
  await service.enter(machine);
  const before = [
    service.isGlimHeroesMachine(machine),
    service.isFeatureStateAvailable,
    service.getProbabilityDataFromCache() !== undefined,
  ];
  let heard = 0;
  session.on(service.initMessageReceived, () => void heard++);
  const other = {
    featureSubType: 'Pets',
    seasonId: '1',
    endTimestamp: clock.now() + 1000,
    machines: [{ machineId: machine, endTimestamp: 1 }],
  };
  service.onSwitchGameMessageReceived({ lobbyNotification: other, startGameMessage: undefined });
  expect([before, service.isGlimHeroesMachine(machine), service.getProbabilityDataFromCache(), heard]).toEqual([
    [true, true, true],
    false,
    undefined,
    1,
  ]);
});

test.each([
  { end: undefined, machineEnd: 5000, left: 5000, why: 'only the machine has an end' },
  { end: 9000, machineEnd: 5000, left: 9000, why: 'that of the season holds' },
  { end: undefined, machineEnd: undefined, left: 0, why: 'nobody knows' },
])('$left ms are left: $why', async ({ end, machineEnd, left }) => {
  const { session } = await enter();
  const service = new GlimHeroesService(session);
  const now = clock.now();
  const moment = (ms: number | undefined) => ms && now + ms;
  const season = {
    featureSubType: 'GlimHeroes',
    seasonId: '1',
    endTimestamp: moment(end),
    machines: [{ machineId: 1, endTimestamp: moment(machineEnd) }],
  };
  service.onSwitchGameMessageReceived({ lobbyNotification: season, startGameMessage: undefined });
  const { remainingTimeMs } = service;
  expect([remainingTimeMs <= left, remainingTimeMs >= left - (clock.now() - now)]).toEqual([true, true]);
});

test('who comes back after a long time is asked before their bet is raised', async () => {
  const { session, tap, told } = await enter(); // with all flags on, they have been away
  const states: boolean[] = [];
  session.on(GlimHeroes.featureStateUpdated, ({ isFeatureActive }) => void states.push(isFeatureActive));
  featureState(session);
  session.publish(GlimHeroes.widgetSwitcherClicked);
  await tap('acceptBtn');
  await expect.poll(() => states).toEqual([true]);
  session.publish(GlimHeroes.widgetSwitcherClicked);
  await expect.poll(() => states).toEqual([true, false]);
  expect(told).toEqual(expect.arrayContaining(['GLIM_HEROES_INTRO', 'GLIM_HEROES_ANTEBET']));
});

test('some spins without the heroes bring an invitation, and a no is an answer', async () => {
  const { session, service, tap, told, leaveLobby } = await enter();
  const here = session.open('Here', [
    provide(IFeatureProvider, () => ({ isFeatureIdEnabled: (id) => id !== 'DormantsManagement', isSegmentIdEnabled: () => true })),
  ]);
  await service.enter(machine);
  featureState(here);
  leaveLobby();
  session.publish(Machines.loadingStarts, { machine });
  for (let i = 0; i < 8; i++) session.publish(Machines.spinEnded, { machine });
  await tap('declineBtn');
  await expect.poll(() => told).toContain('GLIM_HEROES_INTRO');
  expect(session.get(isFeatureTurnedOn).value).toBe(false);
});

test('only raised bets find hero coins, and small ones hardly any', () => {
  const server = newServer();
  const coinsAfter = (token: string, bet = 750_000) => {
    server.change((player) =>
      rememberBet(player, machine, { token, baseBet: bet / 1.25, totalBet: bet, antebets: {}, antebetFactors: {} }),
    );
    for (let i = 0; i < 200; i++) server.spin({ machine, bet });
    return server.change((player) => {
      const found = amountOf(player, SkuId.GLIM_VEVU_COINS);
      charge(player, SkuId.GLIM_VEVU_COINS, found);
      return found;
    });
  };
  const most = coinsAfter('bet-600000-glim_heroes');
  expect([coinsAfter('bet-600000'), most > 0, coinsAfter('bet-1000-glim_heroes', 1250) < most / 10]).toEqual([0, true, true]);
});

const data = {
  probabilityDataPoints: [
    { totalBet: 100, probability: 0.2 },
    { totalBet: 1000, probability: 0.6 },
  ],
  frMultiplier: 2,
};
test.each([
  { bet: 550, most: 2000, shown: 0.55, why: 'half way' },
  { bet: 50, most: 2000, shown: 0.1, why: 'never empty' },
  { bet: 5000, most: 2000, shown: 1, why: 'full above the last point' },
  { bet: 400, most: 400, shown: 1, why: 'more cannot be chosen' },
  { bet: 50, most: 50, shown: 1, why: 'all bets are below the first point' },
])('a bet of $bet fills the bar to $shown: $why', ({ bet, most, shown }) => {
  expect(calculateWidgetIndicatorProbability(bet, data, most)).toBeCloseTo(shown);
});
test('symbols that run past follow the same way', () => {
  expect(calculateFakeReelsProbability(550, data)).toBeCloseTo(0.8);
  expect(calculateFakeReelsProbability(9, { ...data, probabilityDataPoints: data.probabilityDataPoints.slice(0, 1) })).toBeCloseTo(0.4);
});

test('the last day is counted in hours, and the switch tells of the store', () => {
  const minutes = 60_000;
  expect(timerInfoOf(5 * 60 * minutes + 7 * minutes)).toEqual({ state: 'timer_hours', days: '1', hours: '05:07' });
  expect(timerInfoOf(days(2) + minutes)).toMatchObject({ state: 'timer_days', days: '3' });
  expect([switcherStateOf(true, true, false), switcherStateOf(false, false, true)]).toEqual([
    'SwitcherBgStateOnPurchase',
    'SwitcherBgStateOffIdle',
  ]);
});

test.each([
  { counts: [1, 0, 0], isNearly: true },
  { counts: [1, 0, 0, 0], isNearly: false },
  { counts: [1, 2, 1], isNearly: false },
])('a set with $counts is nearly full: $isNearly', ({ counts, isNearly }) => {
  expect(isSetNearlyFull([{ collections: counts.map((count, id) => ({ id, count })) }], 2)).toBe(isNearly);
});

test('hero coins fly into one tile, also where two features have one, and not those that the player has brought along', async () => {
  const server = new GameServer(currencyStandIn);
  const { session, screen } = await startGame([], server);
  const create = vi.spyOn(session.get(IUIFactory), 'create');
  const gain = async (coins: number) => {
    server.change((player) => void grant(player, [item(SkuId.GLIM_VEVU_COINS, coins)]));
    await session.get(secondCurrencies).refreshBalance('SILENT');
    await session.ask(GlimHeroes.coinsShown);
    return create.mock.calls.filter(([{ path }]) => path.endsWith('sceneGain.object')).length;
  };
  const visit = (type: 'VEVU_V2' | 'GLIM_HEROES') => {
    const host = session.child();
    coinFly(host, type);
    anchorWidget(host, { type }, screen);
    return host;
  };
  visit('VEVU_V2');
  visit('GLIM_HEROES').end(); // the next machine shows its own tile
  visit('GLIM_HEROES');
  expect([await gain(260), await gain(50)]).toEqual([0, 1]);
});

test('a season that begins while the player is at its machine brings the tile, and one that the server ends takes it', async () => {
  const server = newServer();
  server.answer(GlimHeroesServer.switchGame.path, () => ({}));
  const game = await startGame([glimHeroesModule], server);
  const enabled: boolean[] = [];
  answer(Machines, {
    current: () => ({ machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 }),
    antebetStates: (_, states) => enabled.push(...states.map((state) => state.enabled)) > 0,
  })(game.session);
  offer(game.session, MachineRightSlot, game.screen);
  game.leaveLobby();
  const service = game.session.get(glimHeroes);
  await expect.poll(() => service.activeMachineId).toBe(machine);
  await service.enter(machine); // until it has been told that there is no season
  const seasonData = {
    featureSubType: 'GlimHeroes',
    seasonId: '7',
    endTimestamp: clock.now() + days(1),
    machines: [{ machineId: machine, endTimestamp: undefined }],
  };
  service.onSwitchGameMessageReceived({ lobbyNotification: seasonData, startGameMessage: undefined });
  await game.see('switcherBtn');
  await expect.poll(() => enabled.length).toBeGreaterThan(0);
  service.onSwitchGameMessageReceived({ lobbyNotification: undefined, startGameMessage: undefined });
  await game.tap('sceneSeasonEnd@.object#okBtn');
  expect(game.tappable().filter((name) => name.endsWith('switcherBtn'))).toEqual([]);
});

test('the tile beside the reels raises the bet, and a season that ends over the machine takes nothing', async () => {
  const server = newServer();
  const game = await startGame([glimHeroesModule], server);
  const enabled: boolean[] = [];
  answer(Machines, {
    current: () => ({ machine, totalBet: 1000, baseTotalBet: 1000, betIndex: 0, totalBets: [1000], maxTotalBet: 1000 }),
    antebetStates: (_, states) => enabled.push(...states.map((state) => state.enabled)) > 0,
  })(game.session);
  offer(game.session, MachineRightSlot, game.screen);
  game.leaveLobby();
  await game.tap('switcherBtn');
  await game.tap('acceptBtn'); // the player has been away for long
  await expect.poll(() => enabled.at(-1)).toBe(true);
  server.skip(days(28));
  await game.tap('sceneSeasonEnd@.object#okBtn');
  await expect.poll(() => enabled.at(-1)).toBe(false);
  expect((await game.see('switcherBtn')).id).toBe('switcherBtn'); // the next season has begun
});

test('whoever leaves the lobby for the store finds it open in the machine, once', async () => {
  const game = await startGame([glimHeroesModule], newServer());
  const way: string[] = [];
  answer(Lobby, { launch: () => ({ isLaunched: way.push('machine') > 0 }) })(game.session);
  answer(InGameStore, { visit: () => void way.push('store') })(game.session);
  await expect.poll(() => game.session.get(glimHeroes).openSeason.value).not.toBe('');
  game.session.publish(PetBook.openStore);
  await expect.poll(() => way).toEqual(['machine']);
  game.leaveLobby();
  await expect.poll(() => way).toEqual(['machine', 'store']);
  game.returnToLobby();
  game.leaveLobby();
  await game.settle();
  expect(way).toEqual(['machine', 'store']);
});
