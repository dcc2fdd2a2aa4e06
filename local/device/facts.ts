import type { HostApi } from '../../src/native/api.ts';

/** What a phone would answer about itself. There is none here, so the answers stay the same. */
const answers = {
  __getSafeInsets: () => ({ left: 0 }),
  __getDeviceTotalMemory: () => 4096,
  __getFps: () => 60,
  __getStatistic: () => 0,
  __getAppDataPath: () => '/data/glimmerbay',
  __retrieveLastSentryAnrEvent: () => undefined,
  __getSplittedImagesList: () => [],
  __requestHostAddress: () => undefined,
} satisfies Partial<HostApi>;

/** What a phone would do without anybody here noticing: it is written down. */
const deeds = [
  '__logRaw',
  '__addNavigationBreadcrumb',
  '__printToAttachmentBuffer',
  '__keepAwake',
  '__allowSleep',
  '__setNotificationEnabledMode',
  '__postMessage',
  '__onCrashContextUpdated',
] as const satisfies readonly (keyof HostApi)[];

export const factsFor = (log: HostApi['log']): Partial<HostApi> => ({
  ...answers,
  ...Object.fromEntries(deeds.map((name) => [name, (...args: unknown[]) => log(name, ...args)])),
});
