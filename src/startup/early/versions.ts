import { build } from '../../native/build.ts';
import { isGivenUp } from '../../native/client-trials.ts';
import type { Client } from '../../native/records.ts';
import { REDUCED_SEVERITY_VERSION, UPDATE_FORCED_BY_USER } from '../../native/updates.ts';
import { Category, logger } from '../../runtime/log.ts';
import { list, oneOf, type Of, reader, text } from '../../runtime/record.ts';
import { compareVersions, runsOn } from '../../runtime/server/version.ts';

const log = logger('ClientVersion', Category.INIT);

const Version = {
  version: text,
  releaseType: text,
  minRuntimeVersion: text,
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

class DynamicClientError extends Error {
  override name = 'DynamicClientError';
}
/** The message of the failure when the app is so broken that the player is sent to the store without a question. */
export const EMERGENCY_FORCE_UPDATE_ERROR_CODE = 'EMERGENCY_FORCE_UPDATE';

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

/** What has been decided, and how urgent the newest version was if that counted. */
export interface Decision {
  readonly client: Client;
  readonly severity?: Severity;
}
type Offer = Versions['versions'][number];
type Severity = Offer['severity'];

export const newestOf = (clients: readonly [Client, ...Client[]]): Client =>
  clients.reduce((best, client) => (compareVersions(client.version, best.version) > 0 ? client : best));

/** Which version of the game this start plays. */
export async function chooseClient({ versions, embedded, loaded, level, download }: Situation): Promise<Decision> {
  const previous = newestOf([embedded, ...loaded]);
  if (!versions || isAppOutdated(versions) || versions.versions.length === 0) return { client: previous };

  const newest = versions.versions.find(({ releaseType }) => releaseType === 'Stable');
  if (!newest) throw new DynamicClientError("Couldn't find Stable version!");
  const { version } = newest;
  if (compareVersions(version, embedded.version) <= 0) return { client: embedded };
  if (!runsOn(newest, build.runtime) || isGivenUp(version)) return { client: previous };
  const there = loaded.find((client) => client.version === version);
  if (there) return { client: there };

  const severity = severityOf(newest, previous);
  if (versions.ignoreUpdateVersions.includes(previous.version)) log.info('DC_INFO: Ignoring dynamic update!');
  else if (severity === 'High' && level <= build.firstLevels) log.info('DC_INFO: Ignore HIGH version for FTUE user!');
  else if (severity === 'Normal') plan(version);
  else
    try {
      return { client: await download(version), severity };
    } catch (error) {
      log.error(`Version ${version} can't be had; ${previous.version} goes on.`, error);
      localStorage.setItem(REDUCED_SEVERITY_VERSION, version); // so that they don't wait for it at every start
      plan(version);
    }
  return { client: previous, severity };
}

/** The game then sends the player to the store. */
function isAppOutdated({ excludedRuntimesSkipPopup, excludedRuntimes, forceUpdateFromRuntime: tooOld }: Versions): boolean {
  const { runtime } = build;
  const isEmergency = excludedRuntimesSkipPopup.includes(runtime);
  if (!isEmergency && !excludedRuntimes.includes(runtime) && (!tooOld || compareVersions(runtime, tooOld) > 0)) return false;
  log.info(isEmergency ? 'DC_INFO: EMERGENCY FORCE UPDATE REQUIRED!' : 'DC_INFO: Force update required!');
  app_vars.forceUpdateRequired = true;
  if (isEmergency) throw new DynamicClientError(EMERGENCY_FORCE_UPDATE_ERROR_CODE);
  return true;
}

function severityOf({ version, severity, forceUpdateFromVersion: tooOld, excludedVersions }: Offer, previous: Client): Severity {
  const forced = localStorage.getItem(UPDATE_FORCED_BY_USER);
  if (forced && forced !== version) localStorage.removeItem(UPDATE_FORCED_BY_USER);
  if (localStorage.getItem(REDUCED_SEVERITY_VERSION) === version) return 'Normal';
  const isTooOld = tooOld !== '' && compareVersions(previous.version, tooOld) <= 0;
  return isTooOld || excludedVersions.includes(previous.version) || forced === version ? 'Critical' : severity;
}

/** The game fetches it while the player plays. */
function plan(version: string): void {
  log.info(`DC_INFO: Save version to load later:  ${version}`);
  app_vars.clientVersionToLoad = version;
}
