import { beforeEach, expect, test, vi } from 'vitest';
import { build } from '../../native/build.ts';
import { REDUCED_SEVERITY_VERSION, UPDATE_FORCED_BY_USER } from '../../native/updates.ts';
import { StorageStub } from '../../runtime/base/storage-stub.ts';
import { chooseClient, readVersions } from './versions.ts';

beforeEach(() => {
  vi.stubGlobal('localStorage', new StorageStub());
  vi.stubGlobal('app_vars', {});
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.spyOn(console, 'error').mockReturnValue();
  return () => vi.unstubAllGlobals();
});

const at = (version: string) => ({ version, location: version });
const offered = (version: string, more: object = {}) => [
  { version: '9.0', releaseType: 'Beta' },
  { version, releaseType: 'Stable', ...more },
];

/** 1.0 has come with the app, and 1.1 lies on the device. */
test.each([
  { why: 'nobody knows what is new', versions: undefined, plays: '1.1' },
  { why: 'the servers of this stage offer none', versions: {}, plays: '1.1' },
  { why: 'nothing is newer than the app', versions: { versions: offered('1.0') }, plays: '1.0' },
  { why: 'the newest is there already', versions: { versions: offered('1.1') }, plays: '1.1' },
  { why: 'a new one waits for the next start', versions: { versions: offered('1.2') }, plays: '1.1', later: '1.2' },
  { why: 'an urgent one does not', versions: { versions: offered('1.2', { severity: 'High' }) }, plays: '1.2' },
  { why: 'beginners are not kept waiting', versions: { versions: offered('1.2', { severity: 'High' }) }, level: 1, plays: '1.1' },
  { why: 'unless it is vital', versions: { versions: offered('1.2', { forceUpdateFromVersion: '1.1' }) }, level: 1, plays: '1.2' },
  {
    why: 'it needs a newer app',
    versions: { versions: offered('1.2', { severity: 'Critical', minRuntimeVersion: '99.0' }) },
    plays: '1.1',
  },
  { why: 'it cannot be had', versions: { versions: offered('6.6', { severity: 'Critical' }) }, plays: '1.1', later: '6.6' },
  { why: 'the player has asked for it', versions: { versions: offered('1.2') }, kept: UPDATE_FORCED_BY_USER, plays: '1.2' },
  {
    why: 'they have waited for it once',
    versions: { versions: offered('1.2', { severity: 'Critical' }) },
    kept: REDUCED_SEVERITY_VERSION,
    plays: '1.1',
    later: '1.2',
  },
  { why: 'this one stays', versions: { versions: offered('1.2'), ignoreUpdateVersions: ['1.1'] }, plays: '1.1' },
  { why: 'a broken one is taken back', versions: { versions: offered('1.0.5', { severity: 'Critical' }) }, plays: '1.0.5' },
  { why: 'the app is newer than what is on offer', versions: { versions: offered('0.9', { severity: 'Critical' }) }, plays: '1.0' },
  { why: 'the app is too old', versions: { versions: offered('1.2'), forceUpdateFromRuntime: build.runtime }, plays: '1.1', isOld: true },
])('$plays is played: $why', async ({ versions, level = 50, plays, later, isOld, kept }) => {
  if (kept) localStorage.setItem(kept, '1.2');
  const { client } = await chooseClient({
    versions: versions && readVersions(versions),
    embedded: at('1.0'),
    loaded: [at('1.1')],
    level,
    download: async (version) => (version === '6.6' ? Promise.reject(new Error('404')) : at(version)),
  });
  expect([client.version, app_vars.clientVersionToLoad, app_vars.forceUpdateRequired]).toEqual([plays, later, isOld]);
});
