import type { LevelUpPromotion } from '../../features/progression/level-up/api.ts';
import { busy, GenericErrorPopup } from '../../framework/view.ts';
import { IDevice } from '../../net/device.ts';
import { platformInfoOf } from '../../net/platforms.ts';
import { IGameSession } from '../../net/session.ts';
import { type Host, perSession } from '../../runtime/host.ts';
import { Category, logger } from '../../runtime/log.ts';
import type { LoyaltyPopup, Vantrel } from '../../sdk/loyalty/api.ts';
import { skinOf, tierStates } from './api.ts';
import { LoyaltyConfig } from './config.ts';
import type { LoyaltyRewardsClient as Client } from './rewards-client.ts';
import { pxsService } from './service.ts';

const log = logger('Loyalty', Category.FEATURE);

type Sdk = typeof Vantrel;
interface Programme {
  readonly sdk: Sdk;
  readonly client: Client;
}
type LoyaltyEvent = InstanceType<Sdk['Event']>;

declare global {
  /** On a phone it leads to the host's web view; on the web the SDK puts itself there. */
  var Vantrel: { readonly KestrunePopup: LoyaltyPopup } | undefined;
}

const answerMs = 30_000;

/** The SDK is a bundle of its own, and comes when the player is in the game. */
const programme = perSession(() => ({ loading: undefined as Promise<Programme> | undefined, made: undefined as Programme | undefined }));

async function make(): Promise<Programme> {
  const { Vantrel: sdk, fitPopupInWindow } = await import('../../sdk/loyalty/api.ts');
  const { LoyaltyRewardsClient } = await import('./rewards-client.ts');
  const popup = globalThis.Vantrel?.KestrunePopup ?? sdk.KestrunePopup;
  if (popup === sdk.KestrunePopup) fitPopupInWindow();
  return { sdk, client: new LoyaltyRewardsClient(popup) };
}

/** There is one client, however many want it while it loads. What could not be loaded is tried anew. */
function load(host: Host): Promise<Programme> {
  const kept = host.get(programme);
  kept.loading ??= make().then(
    (made) => (kept.made = made),
    (error: unknown) => {
      kept.loading = undefined;
      throw error;
    },
  );
  return host.wait(kept.loading);
}

/** Hears the client's events for as long as the host lives. */
function listen(host: Host, client: Client, type: string, listener: (event: LoyaltyEvent) => void): void {
  client.addListener(type, listener);
  host.own(() => client.removeListener(type, listener));
}

/** Gives the code of the error, or nothing when the player's data is there. */
async function refresh(host: Host): Promise<number | undefined> {
  const { sdk, client } = await load(host);
  const { KestruneEvent, ErrorCodes } = sdk;
  const answer = new Promise<number | undefined>((done) => {
    listen(host, client, KestruneEvent.RECEIVED, () => done(undefined));
    listen(host, client, KestruneEvent.ERROR, (event) => {
      log.warn(event.getErrorDescription());
      done(event.getErrorCode());
    });
  });
  const { userId, sessionId } = host.get(IGameSession);
  if (client.getSessionId() === sessionId) client.retrieveKestruneData();
  else {
    const { PXS_KESTRUNE_URL: address, PXS_APP_KEY: key } = host.get(LoyaltyConfig);
    client.init(address, key, userId, sessionId, 'USD', `${platformInfoOf(host.get(IDevice)).platformId}`, 'en');
  }
  return host.wait(Promise.race([answer, host.delay(answerMs).then(() => ErrorCodes.IO_ERROR)]));
}

async function tryInitialize(host: Host): Promise<boolean> {
  try {
    return (await host.run(async (me) => ({ error: await refresh(me) })))?.error === undefined;
  } catch (error) {
    if (host.ended) throw error;
    log.warn('The loyalty programme could not be loaded', error);
    return false;
  }
}

/** Learns how high the player stands, and goes on hearing of it. */
export async function initialize(host: Host): Promise<void> {
  const pxs = host.get(pxsService);
  await pxs.initializeWidget(host, tryInitialize);
  const { sdk, client } = await load(host);
  const takeStatus = () => pxs.setStatus(client.getStatusId() ?? 1);
  takeStatus();
  listen(host, client, sdk.KestruneEvent.RECEIVED, takeStatus);
}

/** Ends when the player is back in the game. */
export async function openPage(host: Host, { page = '' }: { page?: string }): Promise<void> {
  const outcome = await busy(host, async (me) => ({ error: await refresh(me) }));
  if (!outcome) return;
  const { sdk, client } = await load(host);
  const { ErrorCodes, KestrunePopupEvent } = sdk;
  if (outcome.error !== undefined) {
    const isMaintenance = outcome.error === ErrorCodes.SERVER_MAINTENANCE;
    const trouble = isMaintenance ? { title: 'popups_title_BackSoon', line: 'loyalty_maintenance' } : { line: 'loyalty_unavailable' };
    await host.show(GenericErrorPopup, trouble);
    return;
  }
  let [isOpen, isLate] = [true, false];
  await host.run(async (me) => {
    const closed = new Promise<void>((done) =>
      listen(me, client, KestrunePopupEvent.DATA_RECEIVED, (event) => {
        if (event.getData() === 'KestrunePopupEvent.timeout') isLate = true;
        if (event.getData() !== KestrunePopupEvent.CLOSE) return;
        isOpen = false;
        done();
      }),
    );
    me.own(() => isOpen && client.closePopup(true)); // at logout it would stay over the login
    client.openPopup(page);
    await me.wait(closed);
  });
  if (isLate) await host.show(GenericErrorPopup, { line: 'loyalty_unavailable' });
}

/** Unread messages are known as soon as the programme has answered. */
export function rewardsIcon(host: Host): { badge?: number } {
  const badge = host.get(programme).made?.client.getKestruneResponseData()?.getUnreadMessageCount();
  return badge ? { badge } : {};
}

/** What a new level is worth in the programme, with the promotions that run now. */
export function promotionData(host: Host): LevelUpPromotion | undefined {
  const client = host.get(programme).made?.client;
  const points = client?.getKestruneResponseData()?.getAppRewards().getLevelUpStatusPoints();
  if (!client || !points) return undefined;
  const picture = `Loyalty/tier-${skinOf(host, tierStates[host.get(pxsService).socialStatus])}`;
  return { pxsPoints: Math.round(points * client.statusPointsPromotionMultiplierSum), picture };
}
