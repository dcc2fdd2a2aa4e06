import { expect, test, vi } from 'vitest';
import { Game } from '../../../engine/game/game.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { TutorialFadeNode } from '../../../framework/tutorial/fade.ts';
import { RemoteTutorials, skipTutorial } from '../../../framework/tutorial/progress.ts';
import { widgetAskForFocus, widgetList } from '../../../framework/widgets/tile.ts';
import { Lobby } from '../../../lobby/api.ts';
import { lobbyStandIn } from '../../../lobby/stand-in.ts';
import { Machines } from '../../../machine/api.ts';
import { answer } from '../../../runtime/bus.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { Mes } from './api.ts';
import { splitSubtitle, tutorialType } from './arena.ts';
import { buildState, currentOf, cycleProgression, type MesConfig, type MesRecord, readUpdate, updated, widgetProgress } from './model.ts';
import { mesModule } from './module.ts';
import { MesServer, MesUpdated } from './server.ts';
import { eventOf, mesStandIn } from './stand-in.ts';
import { mesEvents, tokensReceived } from './state.ts';

/**
 * Milestones 3 and 5 cost 100 and 7 costs nothing. buildState takes prices from here and ignores
 * those of the record, so 7 stays free until an update names a price for it.
 */
const config: MesConfig = {
  energyType: 'PEARLS',
  expirationTime: 0,
  assetId: '',
  energySources: [{ id: 'spins', machineId: undefined, appendInAnyGame: true, description: '', type: 'spins', target: 25, energy: 8 }],
  cycles: [
    { id: 1, reward: { skus: [] }, milestones: [3, 5, 7].map((id) => ({ id, energyPrice: id === 7 ? 0 : 100, reward: { skus: [] } })) },
  ],
};
type Status = MesRecord['cycles'][number]['milestones'][number]['status'];
/**
 * Statuses go to milestones 7, 3 and 5 in that order, unlike the configuration's 3, 5, 7, so code
 * that matched by position instead of id would fail. With a single status, only the free milestone
 * 7 exists.
 */
const record = (energyBalance: number, ...statuses: Status[]): MesRecord => ({
  energyBalance,
  energySources: [],
  cycles: [
    {
      id: 1,
      status: 'ACTIVE',
      milestones: [7, 3, 5].slice(0, statuses.length).map((id, i) => ({ id, status: statuses[i]!, energyPrice: 100, reward: undefined })),
      reward: undefined,
    },
  ],
});

// In the first row 3 is the active milestone: 250 tokens against 100 fill the bar to 1, while the
// text keeps the surplus, and one done of three gives 2/3. In the last row no milestone is left,
// so the price falls back to 100, and the count 1 + 1 is capped at 1/1.
test.each([
  ['more than the price', record(250, 'COMPLETED', 'ACTIVE', 'LOCKED'), 1, '250/100', '2/3'],
  ['the first locked one, where none is active', record(40, 'COMPLETED', 'COMPLETED', 'LOCKED'), 0.4, '40/100', '3/3'],
  ['a prize for nothing', record(40, 'ACTIVE'), 0, '40/0', '1/1'],
  ['none left', record(40, 'COMPLETED'), 0.4, '40/100', '1/1'],
])('the widget shows %s', (_, given, progress, text, cycle) => {
  const state = buildState(config, given);
  expect([widgetProgress(state).progress, widgetProgress(state).progressText, cycleProgression(state)]).toEqual([progress, text, cycle]);
});

test('an update names milestones by their ids, and others stay as they are', () => {
  const state = buildState(config, record(0, 'LOCKED', 'ACTIVE', 'LOCKED'));
  // Names 7 and 3 but not 5, so 5 must come through unchanged. The empty list of missions is read
  // as no change to them.
  const told = { ...record(8, 'LOCKED', 'COMPLETED'), energySources: [] };
  const update = readUpdate({ energyType: 'PEARLS', energyDelta: 8, missionId: 'spins', ...told });
  const now = updated(state, update);
  expect([update.milestones.map(({ id }) => id), now.energyBalance]).toEqual([[3, 7], 8]);
  // The state keeps its own order, 7, 3, 5, although the update was sorted to 3, 7.
  expect(now.cycles[0]!.milestones.map(({ status, config: { energyPrice } }) => [status, energyPrice])).toEqual([
    ['LOCKED', 100], // it cost nothing before
    ['COMPLETED', 100],
    ['LOCKED', 100],
  ]);
});

test('what the configuration lacks is refused, and a cycle that waits for its end comes before one that can begin', () => {
  const unknown = record(0, 'ACTIVE');
  // Each call of record builds new objects, so this change can't leak into other tests.
  unknown.cycles[0]!.milestones[0]!.id = 9;
  expect(() => buildState(config, unknown)).toThrow("Can't find milestone config 9");
  // The order of statuses decides, not the place in the list: the available cycle stands first
  // here and still loses.
  expect(currentOf([{ status: 'AVAILABLE' }, { status: 'PENDING_COMPLETE' }])).toEqual({ status: 'PENDING_COMPLETE' });
});

// The spaces beside {0} go with it, while those at the outer ends stay. A text without {0} becomes
// the first part whole, and the second is empty.
test.each([
  ['Missions bring {0} for prizes', ['MISSIONS BRING', 'FOR PRIZES']],
  [' Play ', [' PLAY ', '']],
])('%j has the token between its parts', (format, parts) => expect(splitSubtitle(format)).toEqual(parts));

test('missions bring tokens, tokens open prizes, and each prize pays once', async () => {
  const server = new GameServer(mesStandIn);
  server.change((player) => switchFor(player, { Mes: true }));
  for (let i = 0; i < 200; i++) server.spin({ machine: 585, win: 1 });
  const [event] = (await server.ask(MesServer.events)).events;
  const first = await server.ask(MesServer.claim, { energyType: 'PEARLS', milestoneId: 1 });
  // A repeated claim is answered with no rewards; it doesn't fail.
  const again = await server.ask(MesServer.claim, { energyType: 'PEARLS', milestoneId: 1 });
  expect([event!.state.cycles[0]!.milestones[0]!.status, first.rewards.length, again.rewards.length]).toEqual(['COMPLETED', 1, 0]);
});

test('all that a spin moves comes in one message, and each mission that is done has one of its own', () => {
  const server = new GameServer(mesStandIn);
  server.change((player) => switchFor(player, { Mes: true }));
  const spins = Array.from({ length: 12 }, () => {
    // Emptied before each spin, so that every entry of spins holds the messages of that spin
    // alone.
    server.pushes.length = 0;
    server.spin({ machine: 585, win: 1 });
    return server.pushes.filter(({ type }) => type === MesUpdated.type).map(({ payload }) => payload);
  });
  expect(spins[0]).toMatchObject([{ energyDelta: 0, energySources: [1, 1, 1, 0].map((progress) => ({ progress })) }]);
  // The twelfth win finishes a mission: its 10 tokens come first in a message of their own, then
  // the summary shows the second count back at 0 and the others at 12. The arrays must match in
  // length too, so an additional message would fail the test.
  expect(spins[11]).toMatchObject([
    { missionId: 'wins', energyDelta: 10 },
    { energyDelta: 0, energySources: [12, 0, 12, 0].map((progress) => ({ progress })) },
  ]);
});

test('tokens bring their widget into view, and the player is shown once where they go, as soon as the server can be asked', async () => {
  const server = new GameServer(mesStandIn, lobbyStandIn);
  server.change((player) => {
    switchFor(player, { Mes: true });
    // An event already shown doesn't open its arena at login, which would get in the way of the
    // widget.
    eventOf(player).isShown = true;
  });
  const { session, screen, see, leaveLobby } = await startGame([mesModule], server);
  const game = session.get(Game);
  leaveLobby();
  widgetList(session, screen);
  const focused: unknown[] = [];
  session.on(session.get(widgetAskForFocus), (focus) => focused.push(focus));
  vi.spyOn(console, 'error').mockReturnValue();
  // The first question fails and later ones say yes. The failure must not end the token queue, or
  // the second batch would never reach the tutorial.
  const hasTutorial = vi.fn<() => Promise<boolean>>().mockRejectedValueOnce(new Error('silent')).mockResolvedValue(true);
  answer(RemoteTutorials, { hasTutorial, getActiveStep: () => 0, processStep() {} })(session);
  await see('tokenHolder');
  // Faked only once the widget is there, since the start of the game needs real timers. From here
  // on, delays pass only as the polls below advance them, 500 ms at a time.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const receive = () => session.get(tokensReceived).emit({ energyType: 'PEARLS', amount: 5 });
  receive();
  await expect.poll(async () => (await vi.advanceTimersByTimeAsync(500), hasTutorial.mock.calls), { interval: 1 }).toHaveLength(1);
  receive(); // the server didn't say whether they know it
  const highlighted = async () => {
    await vi.advanceTimersByTimeAsync(500);
    game.frame(16);
    return game.screen.all(TutorialFadeNode).flatMap((fade) => [...fade.highlighted].map(({ id }) => id));
  };
  await expect.poll(highlighted, { interval: 1 }).toEqual(['MesTokenCounterStates']);
  // Only the first request is compared, because the second batch asks for the widget again.
  expect(focused[0]).toEqual({ widget: { type: 'MES', mission: 'PEARLS' }, opensTab: true });
  vi.useRealTimers();
});

test.each([
  ['in the lobby', undefined, [{ machineId: 585 }]],
  ['in another machine', 7, [{ machineId: 585, launchSource: 'MES_ARENA' }]],
  ['in that machine', 585, []],
])('a mission leads to its machine from where the player is: %s', async (_, current, launched) => {
  const server = new GameServer(mesStandIn, lobbyStandIn);
  server.change((player) => {
    switchFor(player, { Mes: true });
    const event = Object.assign(eventOf(player), { isShown: true });
    // Keeps the missions tied to a machine, so that the button tapped below has one to lead to.
    event.missions = event.missions.filter(({ machineId }) => machineId);
  });
  const { session, tap, leaveLobby } = await startGame([mesModule], server);
  const launches: unknown[] = [];
  answer(Lobby, { launch: (_, launch) => (launches.push(launch), { isLaunched: true }) })(session);
  answer(Machines, { current: () => (current ? ({ machine: current } as never) : undefined) })(session);
  if (current) leaveLobby();
  await skipTutorial(session, tutorialType, 'Local');
  const visit = session.ask(Mes.openArena, { energyType: 'PEARLS', source: 'test' });
  await tap('goBtn');
  await visit;
  // In the mission's own machine the tap launches nothing, yet the visit still has to end, as it
  // is awaited above.
  expect(launches).toEqual(launched);
});

test('an event that ends early leaves its open arena as it was last, with nothing to claim', async () => {
  const server = new GameServer(mesStandIn);
  // The only milestone is completed with its prize unclaimed, so the claim button is enabled. With
  // no next milestone, the price shown is the usual 100.
  const event = (energyBalance: number) => ({
    shown: true,
    config: { ...config, expirationTime: 60_000 },
    state: {
      ...record(energyBalance),
      cycles: [{ id: 1, status: 'ACTIVE', milestones: [{ id: 3, status: 'COMPLETED', reward: { status: 'AVAILABLE' } }] }],
    },
  });
  let events: object[] = [event(10)];
  server.answer('mes/events', () => ({ events }));
  const { session, see } = await startGame([mesModule], server);
  await skipTutorial(session, tutorialType, 'Local');
  void session.ask(Mes.openArena, { energyType: 'PEARLS', source: 'test' });
  const seen = async () => [(await see('tokenTxt')).text, (await see('claimAllBtn')).enabled];
  const steps = [await seen()];
  // The loop assigns to the outer variable that the server's answer reads, so each refresh fetches
  // the next list: first 20 tokens, then no event at all.
  for (events of [[event(20)], []]) {
    await session.get(mesEvents).refresh();
    steps.push(await seen());
  }
  expect(steps).toEqual([
    ['10/100', true],
    ['20/100', true],
    ['20/100', false],
  ]);
});

test('whoever has finished a mission is told of its new goal with the next visit', async () => {
  const server = new GameServer(mesStandIn);
  server.change((player) => {
    switchFor(player, { Mes: true });
    eventOf(player).isShown = true;
  });
  const { session, tap, see, screen } = await startGame([mesModule], server);
  await skipTutorial(session, tutorialType, 'Local');
  const visit = async () => {
    const over = session.ask(Mes.openArena, { energyType: 'PEARLS', source: 'test' });
    await see('closeBtn');
    // The running visit is handed back inside a function. Returned bare from an async function it
    // would be awaited, and visit() wouldn't finish before the arena closed.
    return { leave: () => Promise.all([over, tap('closeBtn')]) };
  };
  const first = await visit();
  await first.leave();
  for (let i = 0; i < 25; i++) server.spin({ machine: 7 });
  const second = await visit();
  // The popup isn't there yet when the close button is; it follows on its own.
  expect(screen.game.screen.find('popup')).toBeUndefined();
  await see('popup');
  await second.leave();
});

test('each of several events has its arena, and one that cannot be read harms no other', async () => {
  const server = new GameServer(mesStandIn);
  const event = (energyType: string, cycle: number) => ({
    shown: true,
    config: { ...config, energyType, expirationTime: 60_000 },
    state: { ...record(energyType.length, 'ACTIVE'), cycles: [{ id: cycle, status: 'ACTIVE' }] },
  });
  server.answer('mes/events', () => ({ events: [event('PEARLS', 1), event('BROKEN', 9), event('CORALS_', 1)] }));
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, tap, see } = await startGame([mesModule], server);
  await skipTutorial(session, tutorialType, 'Local');
  // Both are asked for at once, and the second arena shows only after the first is closed.
  const visits = ['PEARLS', 'CORALS_'].map((energyType) => session.ask(Mes.openArena, { energyType, source: 'test' }));
  await expect.poll(async () => (await see('tokenTxt')).text).toBe('6/100');
  await tap('closeBtn');
  await expect.poll(async () => (await see('tokenTxt')).text).toBe('7/100');
  await tap('closeBtn');
  await Promise.all(visits);
});
