import { expect, test, vi } from 'vitest';
import { IFeatureProvider } from '../../framework/feature.ts';
import { GameServer, isStranger, startGame } from '../../framework/testkit.ts';
import { IGameSession } from '../../net/session.ts';
import type { Host } from '../../runtime/host.ts';
import { provide } from '../../runtime/inject.ts';
import { segments } from '../../runtime/server/flags.ts';
import { Signal } from '../../runtime/signal.ts';
import { type Tier, tiers } from './api.ts';
import scene from './coins-collected.scene.ts';
import { showCoinsCollected } from './coins-collected.ts';
import { loyaltyService, normalize } from './loyalty-service.ts';
import { purchaseBenefit } from './programme.ts';
import { PxsService, pxsService } from './pxs-service.ts';
import { levels, loyaltyStandIn, membershipOf } from './stand-in.ts';

type Skinned = { readonly state: string };
async function game(isPxsOn = true) {
  const server = new GameServer(loyaltyStandIn);
  const started = await startGame([], server, [scene]);
  const player = { loginResponse: { pxs_state: isPxsOn }, renewed: new Signal() } as unknown as IGameSession;
  started.session.scope.add(provide(IGameSession, () => player));
  const rise = async (tier: Tier) => {
    server.change((player) => void (membershipOf(player).points = levels[tiers.indexOf(tier)]!.minPoints));
    await started.session.get(loyaltyService).update(true);
  };
  return { ...started, server, rise };
}

test.each([
  { tier: 'GOLD', isRebranded: true, multiplier: 2, coins: '1,500', bonus: '2', skins: ['Gold', 'Gold', 'Gold'] },
  { tier: 'GOLD', isRebranded: false, multiplier: 1.25, coins: '2,400', bonus: '1.25', skins: ['GoldOld', 'GoldOld', 'GoldOld'] },
  { tier: 'BRONZE', isRebranded: true, multiplier: 1, coins: '', bonus: '', skins: ['Bronze', 'OnlyTotal', undefined] },
])('3000 coins, raised by $multiplier for $tier', async ({ tier, isRebranded, multiplier, coins, bonus, skins }) => {
  const { session, see, tap, rise } = await game();
  const isOn = (id: number) => id !== segments.PXS_REBRANDING || isRebranded;
  const host = session.open('player', [provide(IFeatureProvider, () => ({ isFeatureIdEnabled: () => true, isSegmentIdEnabled: isOn }))]);
  await rise(tier as Tier);
  const progress: number[] = [];
  const shown = showCoinsCollected(host, { amount: 3000, multiplier, updateBalance: (part) => progress.push(part) });
  const texts = ['coinsAddedTxt', 'coinsValueTxt', 'bonusValueTxt', 'btnTxt'].map(async (id) => (await see(id)).text);
  expect(await Promise.all(texts)).toEqual(['3,000', coins, bonus, 'popups_btnName_Ok']);
  const worn = ['status', 'view', 'statusMultiplier'].map(async (id) => ((await see(id)) as unknown as Skinned).state || undefined);
  expect(await Promise.all(worn)).toEqual(skins);
  expect(progress).toEqual([]);
  await tap(multiplier > 1 ? 'okBtn' : 'closeBtn');
  expect([await shown, progress.at(-1)]).toEqual([true, 1]);
});

/** Waits are over at once, and written down. */
function hurried(host: Host, told: unknown[]): Host {
  const fork = Reflect.get(host, 'fork') as () => Host;
  return Object.assign(host, { delay: async (ms: number) => void told.push(ms), fork: () => hurried(fork.call(host), told) });
}

test('the programme is in maintenance after three failures, and tried again after longer and longer waits', async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { session } = await game();
  const answers = [false, false, false, false, false, false, true];
  const pxs = new PxsService(session, { retrieveData: async () => void (answers.shift() || (await Promise.reject(new Error('down')))) });
  const told: unknown[] = [];
  pxs.maintenance.changed.add((isOn) => told.push(isOn ? 'maintenance' : 'back'));
  await pxs.initializeWidget(hurried(session.child(), told));
  expect(told).toEqual(['maintenance', 10_000, 10_000, 30_000, 'back']);

  session.get(pxsService).maintenance.value = true;
  expect(await showCoinsCollected(session, { amount: 1, multiplier: 1, updateBalance() {} })).toBe(false);
});

test.each([
  { isPxsOn: true, told: [5000, 'widget'], tier: 'GOLD', why: 'the partner is down, but our own server knows the tier' },
  { isPxsOn: false, told: [], tier: 'BRONZE', why: 'without the programme nobody is asked' },
])('after a purchase: $why', async ({ isPxsOn, told, tier }) => {
  vi.spyOn(console, 'warn').mockReturnValue();
  const { session, server } = await game(isPxsOn);
  await session.get(loyaltyService).update();
  server.change((player) => void (membershipOf(player).points = 2500));
  const seen: unknown[] = [];
  const retrieveData = () => (seen.push('widget'), Promise.reject(new Error('down')));
  await new PxsService(hurried(session, seen), { retrieveData }).updateLoyaltyStatus();
  expect([seen, session.get(loyaltyService).socialStatus]).toEqual([told, tier]);
});

// Of a newer server there is more to warn of.
test.skipIf(isStranger('newer'))('a purchase while the one before is still being counted warns of nothing', async () => {
  const warn = vi.spyOn(console, 'warn').mockClear();
  const { session } = await game();
  const asked = new Signal();
  const retrieveData = (host: Host) => (asked.emit(), host.wait(new Promise<void>(() => {})));
  const service = new PxsService(hurried(session, []), { retrieveData });
  const isAsked = session.next(asked);
  const first = service.updateLoyaltyStatus();
  await isAsked;
  void service.updateLoyaltyStatus();
  await first;
  expect(warn.mock.calls).toEqual([]);
});

test('a new tier is news until the player has looked, or is back where they were', async () => {
  const { session, rise } = await game();
  const loyalty = session.get(loyaltyService);
  const seen: boolean[] = [];
  for (const tier of ['SILVER', 'GOLD', 'PLATINUM', 'SILVER'] as const) {
    await rise(tier);
    seen.push(loyalty.hasNews);
  }
  await rise('GOLD');
  loyalty.hasNews = false;
  await rise('GOLD');
  expect([seen, loyalty.hasNews]).toEqual([[false, true, true, false], false]);
});

test.each([
  { tier: 'BRONZE', multiplier: 1, next: { status: 'SILVER', multiplier: 1.05 } },
  { tier: 'BLACK_DIAMOND', multiplier: 1.3, next: undefined },
] as const)('the store tells that $tier multiplies purchases by $multiplier', async ({ tier, multiplier, next }) => {
  const { session, rise } = await game();
  await rise(tier);
  expect(await purchaseBenefit(session)).toEqual({ status: tier, multiplier, picture: expect.any(String), ...(next && { next }) });
});

test('whatever has been saved as a tier is one', () => {
  expect([0, -3, 2.7, 8, NaN].map(normalize)).toEqual([1, 1, 2, 7, 1]);
});
