import { Category, logger } from '../runtime/log.ts';
import { host, ResourceType } from './api.ts';
import { noteItRuns, tryAnew } from './client-trials.ts';
import { type Client, clientLocation } from './records.ts';

const log = logger('ClientVersion', Category.INIT);

/** Each holds a version: one that the player wants to have at once, and one that they have waited for in vain. */
export const UPDATE_FORCED_BY_USER = 'update_forced_by_user';
export const REDUCED_SEVERITY_VERSION = 'reduced_severity_version';

export const clientOf = (version: string): Client => ({ version, location: clientLocation(localStorage.getItem('stage')!, version) });

/** Brings a version of the game to the device, which keeps it. */
export const download = (version: string): Promise<Client> =>
  new Promise((done, fail) => {
    const client = clientOf(version);
    host.__native!.preloadResource(`${client.location}.zip`, ResourceType.ARCHIVE, (status) =>
      status === 200 ? done(client) : fail(new Error(`Archive downloading status code: ${status}`)),
    );
  });

/** A version that is broken: the next start would choose it again, and the game insist on it. */
export function discard(version: string): void {
  host.__removeLoadedClient(version);
  localStorage.setItem(REDUCED_SEVERITY_VERSION, version);
}

/** The version that plays has shown its first screen, so nobody will need the others. */
export function keepThisClient(): void {
  noteItRuns(app_vars.client!.version);
  for (const version of app_vars.otherClients ?? []) host.__removeLoadedClient(version);
}

/** What the running game does about newer versions on a phone. The next start decides, in `early/versions.ts`. */
export const phoneUpdates = {
  /** Of the installed app, which may be older than the one that this game was built with. */
  get appVersion(): string {
    return window.getMarketVersion?.() || (app_vars.containerVersion ?? '');
  },
  get forceUpdateRequired(): boolean {
    return app_vars.forceUpdateRequired === true;
  },
  get missedVersion(): string | null {
    return localStorage.getItem(REDUCED_SEVERITY_VERSION);
  },
  loadClientBundle(): void {
    const version = app_vars.clientVersionToLoad;
    if (version)
      download(version).catch((error: unknown) => log.warn(`Version ${version} has not come; the next start tries again`, error));
  },
  openStore: (): void => void document.dispatchEvent(new CustomEvent('openUpdatePage')),
  install(version: string | undefined): void {
    localStorage.setItem(UPDATE_FORCED_BY_USER, version ?? '');
    localStorage.removeItem(REDUCED_SEVERITY_VERSION);
    if (version) tryAnew(version);
    location.reload();
  },
};
