import { afterEach, expect, test, vi } from 'vitest';
import { lobbyGate } from '../../../framework/start-up.ts';
import { GameServer, startGame } from '../../../framework/testkit.ts';
import { type Device, IDevice } from '../../../net/device.ts';
import { provide } from '../../../runtime/inject.ts';
import { DynamicClient } from './api.ts';
import { updateFor } from './model.ts';
import { dynamicClient } from './module.ts';

const version = {
  version: '2.0',
  releaseType: 'Stable',
  minRuntimeVersion: '',
  severity: 'Normal' as const,
  forceUpdateFromVersion: '',
  excludedVersions: [],
};

test.each([
  { mine: '2.0.0', newest: version, update: 'none', why: 'it is the same' },
  { mine: '1.9', newest: version, update: 'offered', why: 'there is something new' },
  { mine: '1.9', newest: { ...version, releaseType: 'Beta' }, update: 'none', why: 'it is only being tried' },
  { mine: '1.9', newest: { ...version, severity: 'Critical' as const }, update: 'forced', why: 'something is badly broken' },
  { mine: '1.9', newest: { ...version, severity: 'Critical' as const }, missed: '2.0', update: 'offered', why: 'it could not be fetched' },
  { mine: '1.5', newest: { ...version, forceUpdateFromVersion: '1.5' }, update: 'forced', why: 'ours is too old' },
  { mine: '1.9', newest: { ...version, excludedVersions: ['1.9'] }, update: 'forced', why: 'ours is the broken one' },
  { mine: '1.2', newest: { ...version, severity: 'Critical' as const }, update: 'none', why: 'this version is left alone' },
  { mine: '2.0', newest: version, update: 'none', why: 'a broken 3.0 was taken back' },
])('update for $mine: $update, since $why', ({ mine, newest, missed, update }) => {
  const takenBack = { ...version, version: '3.0', severity: 'Critical' as const };
  const others = newest.releaseType === 'Stable' ? [takenBack] : [];
  expect(updateFor({ versions: [newest, ...others], ignoreUpdateVersions: ['1.2'] }, mine, missed)).toBe(update);
});

afterEach(() => vi.unstubAllGlobals());

async function play(severity: string, minRuntimeVersion = '') {
  let reloads = 0;
  vi.stubGlobal('localStorage', { getItem: () => null, setItem() {} });
  vi.stubGlobal('navigator', {});
  vi.stubGlobal('location', { reload: () => reloads++ });
  const server = new GameServer();
  server.answer('prod.json', () => ({ versions: [{ ...version, severity, minRuntimeVersion }] }));
  return { ...(await startGame([dynamicClient], server)), reloads: () => reloads };
}

test('a forced update is asked for until the player has it, and keeps the lobby shut', async () => {
  const { tap, reloads, session } = await play('Critical');
  for (const times of [1, 2]) {
    await expect.poll(() => tap('leftBtn')).toBeUndefined();
    await expect.poll(reloads).toBe(times);
  }
  expect(session.get(lobbyGate).isOpen).toBe(false);
  session.end();
});

test('an offered one can wait', async () => {
  const { tap, reloads, session } = await play('Normal');
  expect(await session.ask(DynamicClient.updateInfo)).toMatchObject({ needToNotifyUserAboutUpdate: true });
  const isUpdated = session.ask(DynamicClient.showUpdate);
  await tap('rightBtn');
  expect([await isUpdated, reloads()]).toEqual([false, 0]);
});

test.each([
  { needs: '1.6.0', does: 'install 2.0', why: 'the app is new enough' },
  { needs: '1.6.1', does: 'store', why: 'the app is too old' },
  { needs: 'soon', does: 'store', why: 'nobody knows which app would do' },
])('a required update on a phone: $does, since $why', async ({ needs, does }) => {
  const { tap, see, session } = await play('Normal', needs);
  const done: string[] = [];
  const updates = { appVersion: '1.6', openStore: () => done.push('store'), install: (version: string) => done.push(`install ${version}`) };
  session.scope.add(provide(IDevice, () => ({ version: '1.0', updates }) as unknown as Device));
  const isUpdated = session.ask(DynamicClient.showUpdateRequired, { featureName: 'CLANS' });
  await expect.poll(async () => (await see('titleTxt', 0)).text).toBe('CLANS');
  await tap('leftBtn');
  expect([await isUpdated, done]).toEqual([true, [does]]);
});
