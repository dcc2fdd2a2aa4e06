import { expect, test } from 'vitest';
import { GameServer, startGame } from '../../framework/testkit.ts';
import { IFeatureProvider } from '../../framework/feature.ts';
import { provide } from '../../runtime/inject.ts';
import { segments } from '../../runtime/server/flags.ts';
import { type Tier, tierStates } from './api.ts';
import scene from './coins-collected.scene.ts';
import { showCoinsCollected } from './coins-collected.ts';
import { normalize, pxsService } from './service.ts';

type Skinned = { readonly state: string };
const game = () => startGame([], new GameServer(), [scene]);

test.each([
  { tier: 'GOLD', isRebranded: true, multiplier: 2, coins: '1,500', bonus: '2', skins: ['Gold', 'Gold', 'Gold'] },
  { tier: 'GOLD', isRebranded: false, multiplier: 1.25, coins: '2,400', bonus: '1.25', skins: ['GoldOld', 'GoldOld', 'GoldOld'] },
  { tier: 'BRONZE', isRebranded: true, multiplier: 1, coins: '', bonus: '', skins: ['Bronze', 'OnlyTotal', undefined] },
])('3000 coins, raised by $multiplier for $tier', async ({ tier, isRebranded, multiplier, coins, bonus, skins }) => {
  const { session, see, tap } = await game();
  const isOn = (id: number) => id !== segments.PXS_REBRANDING || isRebranded;
  const host = session.open('player', [provide(IFeatureProvider, () => ({ isFeatureIdEnabled: () => true, isSegmentIdEnabled: isOn }))]);
  session.get(pxsService).setStatus(Object.keys(tierStates).indexOf(tier as Tier) + 1);
  const progress: number[] = [];
  const shown = showCoinsCollected(host, { amount: 3000, multiplier, updateBalance: (part) => progress.push(part) });
  const texts = ['coinsAddedTxt', 'coinsValueTxt', 'bonusValueTxt', 'totalValueTxt', 'btnTxt'].map(async (id) => (await see(id)).text);
  expect(await Promise.all(texts)).toEqual(['3,000', coins, bonus, '3,000', 'popups_btnName_Ok']);
  const worn = ['status', 'view', 'statusMultiplier'].map(async (id) => ((await see(id)) as unknown as Skinned).state || undefined);
  expect(await Promise.all(worn)).toEqual(skins);
  expect(progress).toEqual([]);
  await tap(multiplier > 1 ? 'okBtn' : 'closeBtn');
  expect([await shown, progress.at(-1)]).toEqual([true, 1]);
});

test('the programme is in maintenance after three failures, and tried again after longer and longer waits', async () => {
  const { session } = await game();
  const pxs = session.get(pxsService);
  const told: (string | number)[] = [];
  pxs.maintenance.changed.add((isOn) => told.push(isOn ? 'maintenance' : 'back'));
  const host = session.child();
  Object.assign(host, { delay: async (ms: number) => void told.push(ms) });
  const answers = [false, false, false, false, false, false, true];
  await pxs.initializeWidget(host, async () => answers.shift()!);
  expect(told).toEqual(['maintenance', 10_000, 10_000, 30_000, 'back']);

  pxs.maintenance.value = true;
  expect(await showCoinsCollected(session, { amount: 1, multiplier: 1, updateBalance() {} })).toBe(false);
});

test('whatever has been saved as a tier is one', () => {
  expect([0, -3, 2.7, 8, NaN].map(normalize)).toEqual([1, 1, 2, 7, 1]);
});
