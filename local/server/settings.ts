import type { AssetItem } from '../../src/runtime/assets/dynamic-assets.ts';

/**
 * What the operators of a real game switch while it runs. Save this file during `npm start`: features start and stop,
 * and the next request finds the new values.
 */
export const settings = {
  /** Features and segments that are off. All others that a module asks for are on. */
  off: [] as (string | number)[],
  /** The versions of the game that are on offer. A newer stable one than that of package.json is offered to players. */
  clientVersions: {
    versions: [{ version: '0.1.0', releaseType: 'Stable', severity: 'Normal', forceUpdateFromVersion: '', excludedVersions: [] }],
    forceUpdateFromRuntime: '',
    excludedRuntimes: [],
    excludedRuntimesSkipPopup: [],
    ignoreUpdateVersions: [],
  },
  /** The remote configuration, by section. What stands in `client` is read by its bare name. */
  config: {
    client: {},
  } as Record<string, Record<string, unknown>>,
  /** Settings of single features, by key. */
  features: {} as Record<string, unknown>,
  /** Texts, pictures and records that belong together, by the id under which features ask for them. */
  assets: {} as Record<string, AssetItem[]>,
};
