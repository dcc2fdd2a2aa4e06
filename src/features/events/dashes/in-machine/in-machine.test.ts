import { expect, test, vi } from 'vitest';
import { GameServer, startGame } from '../../../../framework/testkit.ts';
import { sidePanelNotifications } from '../../../../machine/side-panel/api.ts';
import { answer } from '../../../../runtime/bus.ts';
import { clock } from '../../../../runtime/clock.ts';
import { Observable } from '../../../../runtime/observable.ts';
import { RegularChallenges, SuperChallenges } from '../api.ts';
import { type DashesMission, type MissionProgress, setMission } from '../challenges/missions.ts';
import type { Challenges } from '../challenges/model.ts';
import { shownBooster } from '../super/booster.ts';
import { type SharpDasherState, STAGE_EXPIRATION_THRESHOLD_MS } from '../super/sharp-dasher.ts';
import { iconTexts } from './icon.ts';
import { offerSpinsOnce, panelNotices } from './notices.ts';
import { Rotation } from './rotation.ts';
import { missionCounter } from './widgets.ts';

const set = (finishedCount: number, totalCount: number) => ({ finishedCount, totalCount, allCompleted: finishedCount === totalCount });
test.each([
  [set(1, 3), set(0, 2), '2/3'],
  [set(3, 3), set(0, 2), '1/2'],
  [set(3, 3), set(2, 2), '2/2'],
  [set(3, 3), set(0, 1), undefined],
  [set(0, 1), set(0, 2), '1/1'],
  [set(0, 0), set(0, 0), undefined],
])('%j and %j read as %s', (regular, power, counter) => expect(missionCounter({ regular, power } as Challenges)).toBe(counter));

const progress = (percentage: number, left?: number): MissionProgress =>
  ({ percentage, spins: left === undefined ? undefined : { left, limit: 20 } }) as MissionProgress;
test.each([
  ['with all of its spins', progress(0, 20), ['Static', 'spinLimitTxt', '20']],
  ['with one spin less', progress(0, 19), ['Active', 'spinLimitTxt', '19']],
  ['without a limit, at its beginning', progress(0), ['Static', 'spinTxt', '0%']],
  ['halfway', progress(50), ['Active', 'spinTxt', '50%']],
  ['that is done', progress(100), ['Completed', 'claimTxt', '']],
])('the icon of a mission %s', (_, now, texts) => expect(Object.values(iconTexts(now, false))).toEqual(texts));

test('after a pause the icon turns when the rest of the interval is over, and never under an offer', async () => {
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'performance'] });
  const { session } = await startGame([], new GameServer());
  const turns = new Observable(0);
  const rotation = new Rotation(session, 10_000, async () => void turns.value++);
  const seen: number[] = [];
  const wait = async (ms: number) => {
    await vi.advanceTimersByTimeAsync(ms);
    seen.push(turns.value);
  };
  rotation.start();
  await wait(8000);
  rotation.pause();
  await wait(60_000);
  rotation.resume();
  await wait(2100);
  await wait(10_000);
  rotation.isCovered = true;
  await wait(10_000);
  rotation.isCovered = false;
  await wait(10_000);
  await wait(5000);
  rotation.restart(); // somebody has turned it by hand
  await wait(8000);
  await wait(2100);
  vi.useRealTimers();
  expect(seen).toEqual([0, 0, 1, 2, 2, 3, 3, 3, 4]);
});

test('a declined offer of spins hides neither the next mission nor the next super dash', async () => {
  const { session } = await startGame([], new GameServer());
  const offered: string[] = [];
  answer(RegularChallenges, { extendSpins: () => (offered.push('daily'), false) })(session);
  answer(SuperChallenges, { extendSpins: () => (offered.push('super'), false) })(session);
  offerSpinsOnce(session);
  const fail = async (type: 'REGULAR' | 'SUPER', achievementId: string, extendable = true) => {
    const challenge = { id: -1, status: 'FAILED', achievementId, extendable } as DashesMission['challenge'];
    setMission(session, type, { type, challenge, isLast: false, progress: progress(50, 0) });
    await session.delay(20);
  };
  await fail('REGULAR', 'a0', false); // no spins can be had for it
  await fail('REGULAR', 'a1');
  await fail('SUPER', 'a2');
  await fail('SUPER', 'a2');
  await fail('SUPER', 'a3');
  expect(offered).toEqual(['daily', 'super', 'super']);
});

test('the panel tells of the missions of the day only, and of none that has gone', async () => {
  const { session } = await startGame([], new GameServer());
  const seen: string[][] = [];
  const follow = async (type: 'REGULAR' | 'SUPER', id?: number, isLast = false) => {
    const challenge = { id, status: 'RUNNING' } as DashesMission['challenge'];
    setMission(session, type, id === undefined ? undefined : { type, challenge, isLast, progress: undefined });
    await session.delay(20);
    const marks = session.get(sidePanelNotifications).value.map(({ notification }) => notification);
    seen.push(marks.map((mark) => ('missionId' in mark ? mark.missionId : mark.panel)));
  };
  await follow('SUPER', -1);
  panelNotices(session);
  await follow('REGULAR', 1);
  await follow('REGULAR', 2, true);
  await follow('REGULAR');
  expect(seen).toEqual([[], [], ['DailyDash'], []]);
});

test('the notice that a stage is running out goes when the player has got more time', async () => {
  const { session } = await startGame([], new GameServer());
  panelNotices(session);
  const noticesAt = async (left: number) => {
    session.get(shownBooster).value = { stageLevel: 1, stageExpiration: clock.now() + left } as SharpDasherState;
    await session.delay(20);
    return session.get(sidePanelNotifications).value.length;
  };
  expect([await noticesAt(STAGE_EXPIRATION_THRESHOLD_MS / 2), await noticesAt(STAGE_EXPIRATION_THRESHOLD_MS * 2)]).toEqual([1, 0]);
});
