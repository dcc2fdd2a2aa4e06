import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Kestrune, type LoyaltyPopup } from './controller.ts';
import { EventDispatcher, KestruneEvent, KestrunePopupEvent, type LoyaltyEvent, PallixEvent } from './events.ts';
import { debugLog } from './log.ts';
import { widgetData } from './testkit.ts';
import { WAF } from './waf.ts';

const session = 'secret/1';
let answers: (readonly [status: number, response: unknown])[];
let asked: { url: string; body: Readonly<Record<string, unknown>>; at: number }[];

/** Each request to the loyalty server gets the next answer; its log only listens. */
class Request {
  status = 0;
  responseText = '';
  onloadend?: () => void;
  #url = '';
  open(_: string, url: string): void {
    this.#url = url;
  }
  setRequestHeader(): void {}
  send(body: string): void {
    asked.push({ url: this.#url, body: JSON.parse(body), at: Date.now() / 1000 });
    if (this.#url.includes('/instrument')) return;
    const [status, response] = answers.shift() ?? [200, widgetData()];
    Object.assign(this, { status, responseText: typeof response === 'string' ? response : JSON.stringify(response) });
    this.onloadend?.();
  }
}

beforeEach(() => {
  vi.useFakeTimers({ now: 0 });
  vi.stubGlobal('XMLHttpRequest', Request);
  [answers, asked] = [[], []];
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  debugLog.isOn = false;
});

function start(...first: typeof answers) {
  answers = first;
  const popup = {
    open: vi.fn<LoyaltyPopup['open']>(),
    close: vi.fn<LoyaltyPopup['close']>(),
    onDataFromPopupCallback: undefined as ((value: string) => void) | undefined,
  };
  const client = new Kestrune(popup);
  const events: unknown[] = [];
  const note = (event: LoyaltyEvent) => events.push([event.getType().split('.')[1], event.getErrorCode() ?? 0]);
  for (const type of [KestruneEvent.RECEIVED, KestruneEvent.ERROR, KestruneEvent.STATUS_CHANGE, PallixEvent.ERROR])
    client.addListener(type, note);
  client.addListener(KestrunePopupEvent.DATA_RECEIVED, (event) => events.push(event.getData()));
  client.init('https://loyalty.example', 'game', '7', session, 'USD', '1', 'en');
  return { client, events, popup };
}
const reports = () => asked.flatMap(({ body }) => (body['actionname'] === 'loadError' ? [body['error']] : []));
const questions = () => asked.filter(({ url }) => url.includes('/widgetData'));

test.each<[string, number, unknown, number, number]>([
  ['maintenance', 503, '', 8, 1],
  ['a broken server', 500, '', 1, 1],
  ['no answer', 0, '', 1, 1],
  ['an answer without its configuration', 200, {}, 1, 1],
  ['an answer that is no JSON', 200, '<html>', 2, 2],
  ['an answer that lacks a part', 200, widgetData({ status: undefined }), 2, 2],
])('%s ends in an error event, and the programme hears of it once', (_, status, answer, code, reported) => {
  const { client, events } = start([status, answer]);
  client.openPopup();
  expect(events).toEqual([['ERROR', code]]);
  expect(reports()).toMatchObject([{ code: reported, httpstatus: status }]);
});

test('no log and no report has the id of the session', () => {
  const lines = vi.spyOn(console, 'log').mockImplementation(() => {});
  debugLog.isOn = true;
  start([500, `No session ${session}`]).client.retrieveKestruneData();
  start([200, session]);
  expect(JSON.stringify([lines.mock.calls, reports()])).not.toContain('secret');
  expect(lines).toHaveBeenCalled();
});

test.each<[string, number, unknown]>([
  ['a failure', 500, ''],
  ['an answer that is no JSON', 200, '<html>'],
  ['an answer without its configuration', 200, {}],
])('after a purchase the client looks for a new status, each time after a longer wait; %s counts as a try', (_, status, answer) => {
  const { client, events } = start();
  client.checkForStatusChange();
  answers = [[status, answer]];
  vi.advanceTimersByTime(60_000);
  expect(questions().map(({ at }) => at)).toEqual([0, 0, 3, 15]);

  const event = { timestamp: 1, sourceApp: '', source: '', amount: 1, currency: '', transactionId: '' };
  answers = [[200, widgetData({ statusChangeEvent: { previousStatusId: 1, event } })]];
  client.checkForStatusChange();
  expect(events.slice(-2)).toEqual([
    ['RECEIVED', 0],
    ['STATUS_CHANGE', 0],
  ]);
});

test('the popup opens for the player, and what its page says reaches the game', () => {
  const { client, events, popup } = start();
  client.openPopup('benefits');
  expect(popup.open.mock.calls).toEqual([
    ['https://partner.example/site', 'https://loyalty.example', 'game', '7', session, 'USD', '1', 'benefits', 'en'],
  ]);
  popup.onDataFromPopupCallback!('KestrunePopupEvent.updateWidgetData');
  popup.onDataFromPopupCallback!('KestrunePopupEvent.close');
  expect([questions().length, events.at(-1)]).toEqual([2, 'KestrunePopupEvent.close']);
});

test('levels, steps and the partner account of a player', () => {
  const { client, events } = start();
  expect([client.getStatusNameById(3), client.getStatusNameById(9), client.getStatusMinPointsById(9)]).toEqual(['Gold', '', 200_000_000]);
  expect([-1, 999, 5000].map((points) => client.getStatusIdFromPoints(points))).toEqual([undefined, 1, 3]);
  client.completeClientStep('tour');
  client.completeClientStep('tour');
  expect(client.getKestruneResponseData()!.getClientStepsCompleted()).toEqual(['welcome', 'tour']);
  client.removeClientStep('tour');
  expect(client.clientStepsContains('tour')).toBe(false);
  client.retrievePallixData();
  expect(events.at(-1)).toEqual(['ERROR', 6]);
});

test('a listener that leaves keeps no other from hearing the event', () => {
  const heard: string[] = [];
  const dispatcher = new EventDispatcher();
  const once = () => {
    heard.push('once');
    dispatcher.removeListener(KestruneEvent.RECEIVED, once);
  };
  dispatcher.addListener(KestruneEvent.RECEIVED, once);
  const always = () => heard.push('always');
  dispatcher.addListener(KestruneEvent.RECEIVED, always);
  dispatcher.addListener(KestruneEvent.RECEIVED, always);
  for (let i = 0; i < 2; i++) dispatcher.dispatchEventToListeners(new KestruneEvent(KestruneEvent.RECEIVED));
  expect(heard).toEqual(['once', 'always', 'always']);
});

test.each([
  ['{"service":{"error_desc":"MAINTENANCE","support_id":"S1"}}', true],
  ['{"service":{"error_desc":"maintenance"}}', false],
  ['null', false],
  ['[1]', false],
  ['<html>', false],
])('%s is an answer of maintenance: %s', (answer, isIt) => expect(new WAF(answer).hasError()).toBe(isIt));
