/**
 * The first script of the app. The player sees a picture at once, while it finds out from which servers and in which
 * version the game comes. The rest of the start-up belongs to that version.
 */
import { version } from '../../../package.json';
import { Category, logger } from '../../runtime/log.ts';
import { Display } from '../../startup/screens/display.ts';
import { messageLayer, splashLayer } from '../../startup/screens/splash.ts';
import { postpone } from '../../startup/services/analytics.ts';
import { host, ResourceType } from '../api.ts';
import { build } from '../build.ts';
import { setupClientType } from '../client-type.ts';
import type { Client, Environment } from '../records.ts';
import { answered, runScript } from '../script.ts';
import { chooseStage, type Stage, type StageChoice } from './stages.ts';
import { chooseClient, EmergencyUpdate, readVersions, type Versions } from './versions.ts';

const log = logger('EarlyPreloader', Category.INIT);

app_vars.application_start_timestamp = Date.now();
const display = new Display(host.__native!.getGameView()!, 'public/assets/images/');
display.prepare([splashLayer]).then(
  () => display.show([splashLayer]),
  (error: unknown) => log.error('There is no splash', error),
);
Object.assign(globalThis, {
  __drawPreloader: () => display.draw(),
  hidePreloader: () => display.dispose(),
});

const market = host.__market;
const env: Environment = {
  market,
  marketVersion: build.runtime,
  marketUrl: build.stores[market] ?? '',
  clientVersion: version,
  language: build.language,
  release: !host.__isDebugBuild(),
  linkCdnProd: `${build.site}/mirabond/`,
  linkCdnPreprod: `${build.site}/mirabond/`,
};
app_vars.earlyPreloaderEnv = JSON.stringify(env);
setupClientType(market);

const deviceReady = new Promise((ready) => document.addEventListener('deviceready', ready));
const pick = (stages: readonly Stage[]) =>
  new Promise<StageChoice>((chosen) => {
    host.__onDebugConfigReady = (choice) => chosen(JSON.parse(choice) as StageChoice);
    host.__pickStage(JSON.stringify(stages));
  });
chooseStage(pick, !env.release)
  .then(() => answered(deviceReady, 'the device'))
  .then(start)
  .catch((error: unknown) => {
    log.fatal('The game could not be loaded', error);
    display.cover([messageLayer('genericError', 'button-retry', () => location.reload())]);
  });

async function start(): Promise<void> {
  const embedded: Client = { version, location: 'client' };
  try {
    app_vars.client = await chooseClient({
      versions: await versionsOf(localStorage.getItem('stage_config_url')!),
      embedded,
      loaded: (await answered(new Promise<readonly string[]>(host.__getLoadedClients), 'the versions on the device')).map(clientOf),
      level: Number(localStorage.getItem('userLevel')),
      download,
    });
  } catch (error) {
    log.error('The version of the game could not be chosen', error);
    postpone('DYNAMIC_CLIENT_ERROR', { errorMessage: String(error) });
    if (error instanceof EmergencyUpdate) globalThis.plugins?.app?.open(env.marketUrl);
    app_vars.client = embedded;
  }
  postpone('DYNAMIC_CLIENT_UPDATED', {
    clientVersion: app_vars.client.version,
    isUpdatePlanned: app_vars.clientVersionToLoad !== undefined,
    plannedUpdateToVersion: app_vars.clientVersionToLoad,
    userLevel: Number(localStorage.getItem('userLevel')),
  });
  await runScript(`${app_vars.client.location}/late-preloader.js`);
}

/** Without them the game starts as it did the last time. */
async function versionsOf(address: string): Promise<Versions | undefined> {
  try {
    return readVersions(await (await fetch(address)).json());
  } catch (error) {
    log.warn('The versions on offer are not known', error);
    return undefined;
  }
}

const clientOf = (version: string): Client => ({
  version,
  location: `${localStorage.getItem('stage')}qp_fb_en_client/clients/Glimmerbay/${version}`,
});

const download = (version: string) =>
  new Promise<Client>((done, fail) => {
    const client = clientOf(version);
    host.__native!.preloadResource(`${client.location}.zip`, ResourceType.ARCHIVE, (status) =>
      status === 200 ? done(client) : fail(new Error(`Archive downloading status code: ${status}`)),
    );
  });
