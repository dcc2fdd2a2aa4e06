import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { checkTutorial } from '../../../framework/tutorial/progress.ts';
import { tutorial } from '../../../framework/tutorial/tutorial.ts';
import { Lobby } from '../../../lobby/api.ts';
import { lobbyStandIn } from '../../../lobby/stand-in.ts';
import { type Device, IDevice } from '../../../net/device.ts';
import { answer } from '../../../runtime/bus.ts';
import { provide } from '../../../runtime/inject.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { Gate } from '../../../runtime/turns.ts';
import { wallet } from '../../../runtime/wallet.ts';
import { switchFor } from '../../../stand-in/flags.ts';
import { bundlesStandIn } from '../../../store/bundles/stand-in.ts';
import { AllowNotifications } from '../../permissions/push-notifications/api.ts';
import { challengesTooltipSteps, ON_BOARDING, tutorialRule, Tutorials } from './api.ts';
import { tutorials } from './module.ts';
import { TutorialServer } from './server.ts';
import { tutorialsOf, tutorialStandIn } from './stand-in.ts';
import { welcomeBonusStep } from './welcome-bonus.ts';

const newServer = () => {
  const server = new GameServer(tutorialStandIn, bundlesStandIn, lobbyStandIn);
  server.change((player) => switchFor(player, { [segments.ON_BOARDING_TUTORIAL]: true }));
  return server;
};

async function arrive(server: GameServer) {
  const game = await startGame([tutorials], server);
  game.session.scope.add(provide(IDevice, () => ({ edition: 'mobile' }) as Device));
  const asked: string[] = [];
  answer(Lobby, { launch: (_, { launchSource }) => (asked.push(`launch ${launchSource}`), { isLaunched: true }) })(game.session);
  answer(AllowNotifications, { checkTrigger: (_, { source }) => void asked.push(`push ${source}`) })(game.session);
  return { ...game, asked, coins: () => game.session.get(wallet).status.balance };
}

test.each([
  { scenario: 'DEFAULT', push: 'pushYesBtn', said: ['NOTIFICATION_PERMISSION_ACCEPTED'], before: ['push ON_BOARDING_TUTORIAL'] },
  { scenario: 'DEFAULT', push: 'pushNoBtn', said: ['NOTIFICATION_PERMISSION_DECLINED'], before: [] },
  { scenario: 'SHORT', push: '', said: [], before: [] },
] as const)('the guide pays the bonus and leads into a machine: $scenario $push', async ({ scenario, push, said, before }) => {
  const server = newServer();
  server.change((player) => (tutorialsOf(player).scenario = scenario));
  const { tap, asked, told, coins } = await arrive(server);
  for (const id of ['touchZone', push, 'tutorialBtn'].filter(Boolean)) await tap(id);
  await expect.poll(() => asked).toEqual([...before, 'launch ONBOARDING_TUTORIAL']);
  const events = ['START', 'COLLECT_WELCOME_BONUS_ACTION', ...said, 'TAPPED_ON_MACHINE_ICON_ACTION'];
  expect([told, coins()]).toEqual([events.map((name) => `ONBOARDING_${name}`), 1_250_000]);
});

test('the short scenario asks about notifications when the player is back from the first machine', async () => {
  const server = newServer();
  server.change((player) => (tutorialsOf(player).scenario = 'SHORT'));
  const first = await arrive(server);
  for (const id of ['touchZone', 'tutorialBtn']) await first.tap(id);
  await expect.poll(() => first.asked).toEqual(['launch ONBOARDING_TUTORIAL']);
  first.session.end();

  const { tap, asked, session } = await arrive(server);
  for (const id of ['pushYesBtn', 'tutorialBtn']) await tap(id);
  await expect.poll(() => asked).toEqual(['push ON_BOARDING_TUTORIAL', 'launch ONBOARDING_TUTORIAL']);
  await expect.poll(() => session.ask(Tutorials.has, ON_BOARDING)).toBe(false);
});

test.each([
  { coins: 0, hands: false },
  { coins: 500, hands: true },
])('the guide hands over a chest only with something in it: $coins coins', async ({ coins, hands }) => {
  const { session, see } = await startGame([], new GameServer());
  session.start((me) => tutorial(me, 'welcome', 'AlwaysAvailable', [welcomeBonusStep(me, coins)]));
  await see('touchZone');
  expect((await see('gift')).visible).toBe(hands);
});

test('the coin counter never falls back while a slow server has yet to book the welcome gift', async () => {
  const server = newServer();
  const booking = new Gate();
  const send = server.send.bind(server);
  vi.spyOn(server, 'send').mockImplementation(async (call) => {
    if (call.path === 'tutorials/process') await booking.wait(session);
    return send(call);
  });
  const { session, tap, coins } = await arrive(server);
  const purse = session.get(wallet);
  const shown: number[] = [];
  session.on(purse.changed, () => void (purse.shown !== shown.at(-1) && shown.push(purse.shown)));
  await tap('touchZone');
  await expect.poll(() => purse.shown).toBe(1_250_000);
  server.change((player) => void player.experience++);
  await session.ask(TutorialServer.tutorials); // any answer tells the balance
  expect(coins()).toBe(1_000_000);
  booking.isOpen = true;
  await expect.poll(coins).toBe(1_250_000);
  expect(shown.slice(shown.indexOf(1_250_000))).toEqual([1_250_000]);
});

test('after a reload it goes on at the same step, and the bonus is not paid again', async () => {
  const server = newServer();
  const first = await arrive(server);
  await first.tap('touchZone');
  await first.see('pushNoBtn');
  first.session.end();

  const { tap, asked, coins } = await arrive(server);
  await tap('pushNoBtn');
  await tap('tutorialBtn');
  await expect.poll(() => [asked, coins()]).toEqual([['launch ONBOARDING_TUTORIAL'], 1_250_000]);
});

test.each(['skipTutorialBtn', 'back'])('who leaves by %s keeps the bonus, stays in the lobby and is not asked again', async (way) => {
  const server = newServer();
  server.manners = [...server.manners, 'balanceless']; // the game must ask for what it has been paid
  const { session, see, tap, back, asked, coins } = await arrive(server);
  await see('touchZone');
  await (way === 'back' ? back() : tap(way));
  await expect.poll(coins).toBe(1_250_000);
  expect([asked, await session.ask(Tutorials.has, ON_BOARDING), session.get(wallet).shown]).toEqual([[], false, 1_250_000]);
});

async function veteran() {
  const server = newServer();
  server.change((player) => tutorialsOf(player).all.push({ tutorialType: ON_BOARDING, position: 4, isCompleted: true }));
  return (await arrive(server)).session;
}

test('a tutorial is due until the player has seen it, unless a rule for its type says no', async () => {
  const session = await veteran();
  tutorialRule({ types: ['QUEST'], isAvailable: () => false })(session);
  const due = () => Promise.all(['QUEST', 'CLANS'].map((type) => session.ask(Tutorials.has, type)));
  expect(await due()).toEqual([false, true]);
  expect(await Promise.all([[], ['QUEST'], ['QUEST', 'CLANS']].map((types) => session.ask(Tutorials.isAnyAvailable, types)))).toEqual([
    false,
    false,
    true,
  ]);

  const steps = [1, 2].map((position) => ({ tutorialType: 'CLANS', position }));
  await session.ask(Tutorials.processStep, steps[0]!);
  expect(await session.ask(Tutorials.filterSteps, { steps })).toEqual({ steps: [steps[1]] });
  await session.ask(Tutorials.proceed, { tutorialType: 'CLANS' });
  expect(await due()).toEqual([false, false]);
});

test('tooltips of the challenges may be claimed while they are asked for', async () => {
  const session = await veteran();
  const shown: number[] = [];
  session.on(Tutorials.showChallengesTooltip, (position) => (shown.push(position), session.publish(Tutorials.challengesTooltipClaimed)));
  await session.ask(Tutorials.show, { tutorialType: 'CHALLENGES', steps: challengesTooltipSteps });
  expect([shown, await checkTutorial(session, 'CHALLENGES', 'Remote')]).toEqual([[1, 2, 3], false]);
});
