import { operators } from '../../src/stand-in/operators.ts';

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

operators({ config: { google_play_games: { enabled: true, enabled_percentage: 100 } } });

/** What the operators have set and no feature owns; a feature has its own in its `stand-in.ts`. */
export const settings = {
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
};
