import { Category, logger } from '../../runtime/log.ts';
import { list, oneOf, type Of, reader, text } from '../../runtime/record.ts';
import { compareVersions } from '../../runtime/server/version.ts';
import { build } from '../build.ts';
import type { Client } from '../records.ts';

const log = logger('ClientVersion', Category.INIT);

const Version = {
  version: text,
  releaseType: text,
  severity: oneOf('Normal', 'High', 'Critical'),
  forceUpdateFromVersion: text,
  excludedVersions: list(text),
};
/** Which versions of the game there are, and which of the installed ones no longer do. */
const Versions = {
  versions: list(Version),
  forceUpdateFromRuntime: text,
  excludedRuntimes: list(text),
  excludedRuntimesSkipPopup: list(text),
  ignoreUpdateVersions: list(text),
};
export type Versions = Of<typeof Versions>;
export const readVersions = reader(Versions);

/** The app is so old, or so broken, that only a new one from the store helps. */
export class EmergencyUpdate extends Error {
  override name = 'EmergencyUpdate';
}

interface Situation {
  /** Missing when it could not be had. */
  readonly versions: Versions | undefined;
  /** It came with the app. */
  readonly embedded: Client;
  /** Fetched earlier, and kept on the device. */
  readonly loaded: readonly Client[];
  readonly level: number;
  /** Brings a client to the device. */
  download(version: string): Promise<Client>;
}

/** Versions that players, or the support, have treated in their own way. */
const keys = { forced: 'update_forced_by_user', reduced: 'reduced_severity_version' };

/** Which version of the game this start plays. */
export async function chooseClient({ versions, embedded, loaded, level, download }: Situation): Promise<Client> {
  const previous = [embedded, ...loaded].reduce((best, client) => (compareVersions(client.version, best.version) > 0 ? client : best));
  if (!versions) return previous;

  const { runtime } = build;
  if (versions.excludedRuntimesSkipPopup.includes(runtime)) throw new EmergencyUpdate(`The app ${runtime} must be replaced.`);
  const isOutdated = versions.forceUpdateFromRuntime !== '' && compareVersions(runtime, versions.forceUpdateFromRuntime) <= 0;
  if (isOutdated || versions.excludedRuntimes.includes(runtime)) {
    log.warn(`The app ${runtime} is no longer supported.`);
    app_vars.forceUpdateRequired = true;
    return previous;
  }

  const newest = versions.versions.find(({ releaseType }) => releaseType === 'Stable');
  if (!newest) throw new Error("Couldn't find Stable version!");
  const { version } = newest;
  if (compareVersions(version, embedded.version) <= 0) return embedded;
  const there = loaded.find((client) => client.version === version);
  if (there) return there;

  const severity = severityOf(newest, previous);
  const isBeginner = level <= build.firstLevels;
  if (versions.ignoreUpdateVersions.includes(previous.version) || (isBeginner && severity === 'High')) return previous;
  if (severity !== 'Normal')
    try {
      return await download(version);
    } catch (error) {
      log.error(`Version ${version} can't be had; ${previous.version} goes on.`, error);
      return previous;
    }
  log.info(`Save version to load later: ${version}`);
  app_vars.clientVersionToLoad = version;
  return previous;
}

function severityOf({ version, severity, forceUpdateFromVersion, excludedVersions }: Versions['versions'][number], previous: Client) {
  const forced = localStorage.getItem(keys.forced);
  if (forced && forced !== version) localStorage.removeItem(keys.forced);
  if (localStorage.getItem(keys.reduced) === version) return 'Normal';
  const isTooOld = forceUpdateFromVersion !== '' && compareVersions(previous.version, forceUpdateFromVersion) <= 0;
  return isTooOld || excludedVersions.includes(previous.version) || forced === version ? 'Critical' : severity;
}
