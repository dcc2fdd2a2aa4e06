import { expect, onTestFinished, test, vi } from 'vitest';
import { SceneNode } from '../../../../engine/nodes/node.ts';
import { GenericErrorPopup } from '../../../../framework/popups/generic-error.ts';
import { boundInterruptions, interrupt } from '../../../../framework/screen/interrupt.ts';
import { offer } from '../../../../framework/screen/outlets.ts';
import { GameServer, isStranger, startGame } from '../../../../framework/testkit.ts';
import { skipTutorial } from '../../../../framework/tutorial/progress.ts';
import { ClubOutlet, promotions } from '../../../../lobby/top-bar/api.ts';
import { Machines } from '../../../../machine/api.ts';
import { answer } from '../../../../runtime/bus.ts';
import { clock } from '../../../../runtime/clock.ts';
import { SkuId } from '../../../../runtime/server/kinds.ts';
import { playerGrew } from '../../../../runtime/wallet.ts';
import { LoggedIn } from '../../../../stand-in/events.ts';
import { grant, item } from '../../../../stand-in/inventory.ts';
import { machineOfTheDay } from '../../../../stand-in/machines.ts';
import { days } from '../../../../stand-in/time.ts';
import { Payments } from '../../../../store/api.ts';
import { userBonusStandIn } from '../../../../store/user-bonuses/stand-in.ts';
import { club } from '../club.ts';
import { clubV2Module } from '../module.ts';
import { clubMissionsOf, clubOf, clubStandIn } from '../stand-in.ts';
import { getArenaRuleByRuleType, glimClub, updateGlimClubData } from './glim-club.ts';
import { GlimClubArenaTutorial, TutorialsShown } from './mascot.ts';
import scenes from './pages.scene.ts';
import { openGlimClubArena } from './popup.ts';
import { TopBarSettings } from './top-bar.ts';

async function play(level: number) {
  const server = new GameServer(clubStandIn, userBonusStandIn);
  server.change((player) => {
    player.level = 20;
    Object.assign(clubOf(player), { level, points: 100, endsAt: level ? clock.now() + days(20) : 0 });
  });
  const game = await startGame([clubV2Module], server, scenes);
  await skipTutorial(game.session, 'glim-club-onboarding', 'Local');
  return { ...game, server };
}

test('a tap on the club in the upper bar reminds those outside of the points that they lack', async () => {
  const { session, screen, see, tap } = await play(0);
  offer(session, ClubOutlet, screen);
  await tap('clubBtn');
  expect((await see('tooltipText')).text).toBe('glimClub_reminder');
});

test('the club in the upper bar says for how long levels come twice as fast', async () => {
  const { session, screen, see } = await play(0);
  const startPromotion = (type: string) => (session.get(promotions).value = [{ id: type, type, endsAt: clock.now() + 300 }]);
  startPromotion('DOUBLE_XP');
  offer(session, ClubOutlet, screen);
  const mark = await see('doubleXp');
  await expect.poll(() => mark.visible).toBe(false);
  startPromotion('SALE');
  expect(mark.visible).toBe(false);
});

test('the club in the upper bar of a machine says that points count double there today', async () => {
  const { session, screen, see, server } = await play(1);
  const machine = server.change(machineOfTheDay);
  answer(Machines, { current: () => ({ machine, betIndex: 0, baseTotalBet: 1, totalBet: 1, totalBets: [1], maxTotalBet: 1 }) })(session);
  offer(session, ClubOutlet, screen);
  const mark = await see('doublePoints');
  await expect.poll(() => mark.visible).toBe(true);
});

test('members find the lounge there; where all coins have changed, no video greets them', async () => {
  const { session, screen, see, tap } = await play(1);
  offer(session, ClubOutlet, screen);
  await tap('clubBtn');
  await see('clubMachines');
  expect(session.get(TopBarSettings).glimClubShowFirstTimeInClubVideo).toBe(true);
});

test('the lounge and the upper bar name the same number of days', async () => {
  const { session, screen, see, tap, server } = await play(1);
  server.change((player) => void (clubOf(player).endsAt = clock.now() + days(29.3)));
  offer(session, ClubOutlet, screen);
  await tap('clubBtn');
  await expect.poll(async () => [(await see('clubTimerTxt')).text, (await see('daysPassTxt')).text]).toEqual(['29 DAYS', '29']);
});

test('who rises by a class in the lobby hears of the other pass there, once', async () => {
  const { session, see, tap, server, tappable, settle } = await play(1);
  await session.ask(glimClub);
  server.change((player) => void grant(player, [item(SkuId.GLIM_CLUB_POINTS, 1500)]));
  await see('showMeTheClubBtn');
  await tap('showMeTheClubBtn');
  await see('clubMachines');
  await tap('closeBtn');
  await expect.poll(() => session.get(glimClub).value?.messages).toEqual([]);
  await settle();
  expect(tappable()).not.toContain('showMeTheClubBtn');
});

test('days that a payment brings are told in the same visit of the lobby, though much else has been shown there', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  onTestFinished(() => void vi.useRealTimers());
  const { session, see, tap, settle, server } = await play(1);
  boundInterruptions(session);
  for (const rank of ['news', 'recovery'] as const) {
    const shown = interrupt(session, { rank }, (me) => me.show(GenericErrorPopup));
    await tap('okBtn');
    await shown;
  }
  server.change((player) => void grant(player, [item(SkuId.GLIM_CLUB_POINTS, 1500)]));
  session.publish(Payments.purchased, {} as never);
  await settle();
  await vi.advanceTimersByTimeAsync(9000);
  expect((await see('bigPassCardTxt')).text).toBe('30');
});

test('a purchase lets those outside taste the club for some hours, which the upper bar counts; amounts are renewed at both ends', async () => {
  const { session, screen, see, server } = await play(0);
  offer(session, ClubOutlet, screen);
  const time = await see('clubPartTxt');
  let renewals = 0;
  session.on(session.get(playerGrew), () => void renewals++);
  server.change((player) => (clubOf(player).bonusUntil = clock.now() + days(1)));
  session.publish(Payments.purchased, {} as never);
  await expect.poll(() => time.visible).toBe(false);
  expect(renewals).toBe(1);
  server.skip(days(1) + 2000);
  await expect.poll(() => [renewals, time.visible]).toEqual([2, true]);
});

// It taps the first row.
test.skipIf(isStranger('untidy'))('a mission that is done brings its points once, and its row says so', async () => {
  const { session, see, tap, server } = await play(0);
  server.change((player) => (clubMissionsOf(player).all[0]!.progress = 40));
  void openGlimClubArena(session, { currentPage: 'LEARN_HOW' });
  await see('collectBtn');
  await tap('collectBtn', 0);
  await expect.poll(() => session.get(glimClub).value?.missions[0]?.isCollected).toBe(true);
  await expect.poll(() => session.get(club).value.pointsBar.points).toBe(140);
});

test('the points of a mission that is done but not collected by midnight come by themselves, once', async () => {
  const { server } = await play(1);
  const points = () => server.change((player) => clubOf(player).points);
  server.change((player) => (clubMissionsOf(player).all[0]!.progress = 40));
  const before = points();
  for (const _ of [1, 2]) {
    server.skip(days(1));
    server.raise(LoggedIn, undefined);
  }
  expect(points()).toBe(before + 40);
});

test('without an answer the player hears of it, and what was known stays', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const { session, see, tap, server } = await play(1);
  const known = await session.ask(glimClub);
  server.answer('club/data', () => ({}));
  const updated = updateGlimClubData(session);
  await see('bodyTxt');
  await tap('okBtn');
  expect([await updated, session.get(glimClub).value]).toEqual([false, known]);
});

test('who closes the club during the mascot’s tale has seen it, and hears the end once', async () => {
  const { session, screen, see } = await play(1);
  const me = session.child();
  const mascot = new GlimClubArenaTutorial(me, screen, new SceneNode(screen.game));
  const ends = vi.fn<() => void>();
  mascot.pageTutorialCompleted.add(ends);
  void mascot.showPageTutorial('BENEFITS').catch(() => {});
  const isSeen = () => session.get(TutorialsShown).glimClubArenaBenefitsTutorialWasShown;
  await see('mascotVideo');
  const before = isSeen();
  me.end();
  await expect.poll(() => ends).toHaveBeenCalledOnce();
  expect([before, isSeen()]).toEqual([false, true]);
});

test('a rule that the server does not name has the value 0', () => {
  const rules = [{ type: 'ENTRY_POINTS' as const, value: 500 }];
  const valueOf = (type: 'ENTRY_POINTS' | 'CASHBACK_DAYS') => getArenaRuleByRuleType({ rules }, type).value;
  expect([valueOf('ENTRY_POINTS'), valueOf('CASHBACK_DAYS'), getArenaRuleByRuleType(undefined, 'ENTRY_POINTS').value]).toEqual([500, 0, 0]);
});
