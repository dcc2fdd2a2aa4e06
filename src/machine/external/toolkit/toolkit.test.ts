import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { AmbientContext } from './ambient-context.ts';
import { EventBatcher } from './event-batcher.ts';
import { EventRecord } from './event-record.ts';
import { SdkLog } from './log.ts';
import { DurationMetric, type LogTrigger, MetricsBatcher, sendLogs } from './reports.ts';
import { RequestError, ResultCode, serverErrors, ticketProlongation, withRetries } from './retry.ts';
import { TimeSpan } from './time-span.ts';
import { UrlBuilder } from './url-builder.ts';
import { newUuid } from './uuid.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => void vi.useRealTimers());

const heard = () => {
  const sent: EventRecord[] = [];
  return { sent, stream: { sendNow: (event: EventRecord) => void sent.push(event) } };
};

test('events travel together: ten at once, fewer after ten seconds, and lost ones are told', () => {
  const sent: number[] = [];
  const batcher = new EventBatcher({ sendEvents: (events, callback) => callback(sent.push(events.length) !== 2) });
  const lost: number[] = [];
  batcher.sendFailed.add((events) => lost.push(events.length));
  const dispatch = (count: number) => Array.from({ length: count }, () => batcher.dispatch(new EventRecord('spin')));
  dispatch(9);
  vi.advanceTimersByTime(9999);
  expect(sent).toEqual([]);
  dispatch(1);
  vi.advanceTimersByTime(60_000);
  dispatch(2);
  vi.advanceTimersByTime(10_000);
  dispatch(1);
  batcher.dispose();
  expect({ sent, lost }).toEqual({ sent: [10, 2, 1], lost: [2] });
});

test.each<[LogTrigger, string[]]>([
  ['LOGS_REQUESTED', ['XRN_LOGS']],
  ['SERVER_ERROR', ['XRN_ERROR', 'XRN_LOGS']],
])('logs for %s', (trigger, names) => {
  const { sent, stream } = heard();
  sendLogs(stream, trigger, []);
  expect(sent.map(({ fields }) => [fields.get('eventType'), fields.get('trigger')])).toEqual(names.map((name) => [name, trigger]));
});

test('a hundred measured values make one event, and the rest goes in the end', () => {
  const { sent, stream } = heard();
  const metrics = new MetricsBatcher(stream);
  for (let i = 0; i < 101; i++) metrics.add('FPS', { value: i });
  metrics.destroy();
  expect(sent.map(({ fields }) => (fields.get('logs') as object[]).length)).toEqual([100, 1]);
});

test('a duration ends once', () => {
  const metric = new DurationMetric('took');
  metric.end({ early: true });
  metric.begin({ step: 'load' });
  vi.advanceTimersByTime(250);
  metric.end();
  vi.advanceTimersByTime(250);
  metric.end();
  expect(metric.fields).toEqual({ step: 'load', took: 250 });
});

describe('a request of a machine', () => {
  const failure = (httpCode: number, code?: keyof typeof ResultCode) =>
    new RequestError(httpCode, code && { wyxErrorResponse: { resultCode: ResultCode[code] } });

  test.each([
    [failure(500), true],
    [failure(403), true],
    [failure(404), false],
    [failure(401), false],
    [failure(401, 'REQUESTS_RATE_LIMITED'), true],
    [failure(429, 'INVALID_TICKET_FILTER'), true],
    [Object.assign(failure(503), { isNotRetriable: true }), false],
  ])('%s: asked again is %s', (error, isRetried) => expect(serverErrors().canProcess(error)).toBe(isRetried));

  test.each([
    [true, 'played'],
    [false, 'RequestError'],
  ])('when its ticket is prolonged (%s)', async (success, outcome) => {
    const asked: string[] = [];
    const channel = { request: async (...what: string[]) => (asked.push(what.join('/')), { success }) } as never;
    const failures = [failure(200, 'TICKET_NEED_PROLONGATION')];
    const send = async () => {
      const next = failures.pop();
      if (next) throw next;
      return 'played';
    };
    const answer = await withRetries(send, [ticketProlongation(() => channel)]).catch(({ name }) => name);
    expect({ answer, asked }).toEqual({ answer: outcome, asked: ['MACHINE/TICKET_EXPIRED'] });
  });

  test('a server that always says 403 is not asked for ever', async () => {
    let count = 0;
    const send = () => (count++, Promise.reject(failure(403)));
    await expect(withRetries(send, [serverErrors(async () => {})])).rejects.toThrow('status 403');
    expect(count).toBe(4);
  });
});

test('small helpers', () => {
  const url = new UrlBuilder('a/b').withParam('x', 0).withParamIfNotNull('y', '').withParamsIfNotNull(undefined).withParam('x', '1 2');
  const span = TimeSpan.fromSeconds(89.999);
  const context = new AmbientContext(new Map([['bet', () => 5]]));
  context.setDynamicValue('seed', undefined);
  const record = new EventRecord('spin', [['a', 1]]);
  record.clone().with('b', 2);
  expect([
    url.getUrl(),
    new UrlBuilder('a/').getUrl(),
    span.seconds,
    span.minutes,
    context.getValue('bet'),
    context.getValue('seed'),
  ]).toEqual(['a/b/?x=1%202', 'a/', 90, 2, 5, undefined]);
  expect([String(record), record.fields.get('b')]).toEqual(['Event #spin', 2]);
  expect(() => context.getValue('win')).toThrow("AmbientContext.getValue 'win' undefined");
  for (const id of [newUuid(), newUuid({} as Crypto)])
    expect(id).toMatch(/^[\da-f]{8}-[\da-f]{4}-4[\da-f]{3}-[89ab][\da-f]{3}-[\da-f]{12}$/);
});

test('the log keeps its lines until it is cleaned up', () => {
  SdkLog.cleanup();
  new SdkLog('Reels').warn('late by', 20);
  expect(SdkLog.entries).toMatchObject([{ level: 'WARN', message: 'late by,20', tag: 'Reels' }]);
  SdkLog.cleanup();
  expect(SdkLog.entries).toEqual([]);
});
