import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import type { Banner } from './api.ts';
import { birthdayYears } from './own-banners.ts';
import { rotate } from './rotation.ts';

const day = (text: string) => (text ? Date.parse(`${text}T12:00:00Z`) : 0);

test.each([
  { born: '2024-05-10', now: '2024-05-10', years: 0, why: 'just founded' },
  { born: '2024-05-10', now: '2025-05-09', years: 0, why: 'tomorrow' },
  { born: '2024-05-10', now: '2025-05-10', years: 1, why: 'today' },
  { born: '2024-05-10', now: '2026-05-18', years: 0, why: 'the party is over' },
  { born: '2022-12-30', now: '2025-01-02', years: 2, why: 'the party goes on into the new year' },
  { born: '', now: '2027-01-03', years: 0, why: 'the server does not tell' },
])('founded on $born, on $now the clan turns $years: $why', ({ born, now, years }) => {
  expect(birthdayYears(day(born), day(now))).toBe(years);
});

test('banners take turns by swipes, round and round', async () => {
  const { session, screen, see, settle } = await startGame([], new GameServer());
  const shown: string[] = [];
  const banner = (featureId: string): Banner => ({ featureId, dataModel: {}, displayingTimeMs: 1e6, show: () => {} });
  session.start((me) => rotate(me, screen, [banner('a'), banner('b'), banner('c')], ({ featureId }) => void shown.push(featureId)));
  const node = await see('bannerBtn');
  for (const direction of ['left', 'up', 'right', 'right'] as const) {
    node.press!.swiped.emit(direction);
    await settle();
  }
  expect(shown).toEqual(['a', 'b', 'a', 'c']);
});

test('a banner that fails is left out, and the last one left stays as it is', async () => {
  const { session, screen, settle } = await startGame([], new GameServer());
  const built: string[] = [];
  const banner = (featureId: string, isGood = true): Banner => ({
    featureId,
    dataModel: {},
    displayingTimeMs: 1,
    show() {
      built.push(featureId);
      if (!isGood) throw new Error('No picture');
    },
  });
  await rotate(session, screen, [banner('a', false), banner('b'), banner('c', false)]);
  await settle();
  expect(built).toEqual(['a', 'b', 'c']);
});
