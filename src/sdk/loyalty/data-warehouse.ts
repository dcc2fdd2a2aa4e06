import { addressWith } from '../shared/address.ts';
import { UUID } from './identifier.ts';
import { debugLog, oneLog, withoutSession } from './log.ts';
import { bodyOf, send } from './transport.ts';

type Params = Readonly<Record<string, unknown>>;

let [url, appKey, appUserId, sessionId]: (string | undefined)[] = [];

/** Tells the loyalty programme what happens here. Nobody waits for it, and what can't be sent is dropped. */
export const DataWarehouse = {
  setUrl: (value: string) => void (url = value),
  getUrl: () => url,
  setAppKey: (value: string) => void (appKey = value),
  getAppKey: () => appKey,
  setAppUserId: (value: string) => void (appUserId = value),
  getAppUserId: () => appUserId,
  setAppSessionId: (value: string) => void (sessionId = debugLog.sessionId = value),
  getAppSessionId: () => sessionId,

  /** Ids that are missing are those that have been set. */
  log(name: string, key?: string, user?: string, session?: string, extraParams: Params = {}): void {
    const [app, player, play] = [key || appKey, user || appUserId, session || sessionId];
    const about = [name, app, player, play && '***', withoutSession(bodyOf(extraParams), play)];
    if (!url || !app || !player || !play) {
      oneLog('DW not setup!', ...about);
      return;
    }
    const record = {
      uuid: UUID(),
      sessionId: play,
      event: { type: 'user', category: 'reward', subtype: 'action' },
      appUserId: player,
      name: 'kestruneUserAction',
      actionname: name,
      ...extraParams,
    };
    send(addressWith(url, { appKey: app }), 'POST', bodyOf(record), false);
    oneLog('DW Logging:', ...about);
  },
  logDWH: (name: string, extraParams?: Params): void => DataWarehouse.log(name, appKey, appUserId, sessionId, extraParams),

  logLoadingError(code: number, failed: string, isTimeout: boolean, httpstatus: number, request: string, response: string): void {
    if (url && failed.includes(url)) return; // or its own failures would go on for ever
    const [asked, answered] = [request, response].map((text) => withoutSession(text, sessionId));
    DataWarehouse.logDWH('loadError', { error: { code, url: failed, isTimeout, httpstatus, request: asked, response: answered } });
  },
};
