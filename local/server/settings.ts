import { registry } from '../../src/machines/registry.ts';
import type { AssetItem, ContentItem } from '../../src/runtime/assets/dynamic-assets.ts';
import { type Flag, segments } from '../../src/runtime/server/flags.ts';

const markets = ['googleplay', 'galaxy', 'amazon', 'pras', 'appstore', 'microsoftstore', 'site', 'guest', 'pwa', 'canvas'];
/** Open to everybody; those whose device speaks it get it without being asked. */
const language = (isoCode: string, name: string) => ({
  isoCode,
  name,
  platformParams: markets.map((clientTypeGroup) => ({
    clientTypeGroup,
    availableFromVersion: '0.1.0',
    percentageOpenedNewUser: 100,
    percentageOpenedOldUser: 100,
    percentageForcedNewUser: 100,
    percentageForcedOldUser: 100,
  })),
});

/**
 * What the operators of a real game switch while it runs. Save this file during `npm start`: features start and stop,
 * and the next request finds the new values.
 */
export const settings = {
  /** Features and segments with which a module starts are on, except these. */
  off: [segments.SCF] as Flag[],
  /** Those that only change how something behaves are off, except these. */
  on: [segments.PLAY_ON_LOW_BET, 'bigNumbersShortenings', 'bigNumbersTestBetToBalanceRatio'] as Flag[],
  /** The versions of the game that are on offer. A newer stable one than that of package.json is offered to players. */
  clientVersions: {
    versions: [{ version: '0.1.0', releaseType: 'Stable', severity: 'Normal', forceUpdateFromVersion: '', excludedVersions: [] }],
    forceUpdateFromRuntime: '',
    excludedRuntimes: [],
    excludedRuntimesSkipPopup: [],
    ignoreUpdateVersions: [],
  },
  /** Languages that players can choose. */
  languages: { languages: [language('en', 'English'), language('de', 'Deutsch')] },
  /** The remote configuration, by section. What stands in `client` is read by its bare name. */
  config: {
    client: {},
    google_play_games: { enabled: true, enabled_percentage: 100 },
  } as Record<string, Record<string, unknown>>,
  /** Settings of single features, by key. */
  features: {
    /** Whether the game tells analytics which features are switched while somebody plays. */
    MIGRATION_FAS: true,
    /** Machines that have fast spin: the allowed ones while it is enabled, the forced ones always, the excluded ones never. */
    FAST_SPIN: { enabled: true, allowed: Object.keys(registry).map(Number), forceEnabled: [], excluded: [] },
    /** What the lobby says of a machine: NEW_CONTENT, VIP_PREMIUM or REEL_OWNERS, until a time in ms or for ever. */
    BADGES: {
      badges: [
        { machine_id: 709, badge_type: 'NEW_CONTENT', expiration_ts: 0 },
        { machine_id: 469, badge_type: 'REEL_OWNERS', expiration_ts: 0 },
      ],
    },
  } as Record<string, unknown>,
  /** Texts, pictures and records that belong together, by the id under which features ask for them. */
  assets: {} as Record<string, AssetItem[]>,
  /** Texts and pictures of a feature's own things, by `feature/id`. */
  contents: {} as Record<string, ContentItem[]>,
};
