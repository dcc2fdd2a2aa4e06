import { afterEach, expect, test, vi } from 'vitest';
import { Life } from '../life.ts';
import { Category, type Entry } from '../log.ts';
import { reader } from '../record.ts';
import { ClientMonitoringTarget } from './monitoring.ts';
import { EventStream, StreamSettings } from './stream.ts';

afterEach(() => vi.unstubAllGlobals());

test.each([
  { mode: 'gzip', type: 'application/json', why: 'compressed' },
  { mode: 'GZIP', type: 'application/x-www-form-urlencoded', why: 'plain, since it knows no GZIP' },
])('events that do not arrive are sent with the next ones, also by the next session ($why)', async ({ mode, type }) => {
  const sent: string[] = [];
  let isOffline = true;
  vi.stubGlobal('fetch', async (_: string, request: RequestInit) => {
    if (isOffline) throw new Error('offline');
    const zipped = new Headers(request.headers).has('content-encoding');
    const stream = new Response(request.body).body!;
    const text = await new Response(zipped ? stream.pipeThrough(new DecompressionStream('gzip')) : stream).text();
    const events = JSON.parse(type.includes('json') ? text : new URLSearchParams(text).get('events')!);
    sent.push(...events.map((event: Record<string, unknown>) => `${event['event_type']} ${event['user_id']} ${event['ad_id']}`));
    return new Response('{}');
  });
  const settings = {
    'event_streaming:service_url': 'http://events',
    EVENT_STREAMING_COMPRESSION_MODE: mode,
    EVENT_STREAMING_CONTENT_TYPE: type,
  };
  const [life, waiting]: [Life, object[]] = [new Life(), []];
  const streamOf = (user_id: string) => new EventStream(life, reader(StreamSettings)(settings), () => ({ user_id }), waiting);

  const stream = streamOf('7');
  stream.logEvent('AD_REWARDED', { ad_id: 'a' });
  await stream.flush();
  stream.logEvent('AD_CTA_CLICKED', { ad_id: 'b' });
  await stream.flush();
  isOffline = false;
  const next = streamOf('8');
  next.logEvent('AD_REWARDED', { ad_id: 'c' });
  await next.flush();
  expect(sent).toEqual(['AD_REWARDED 7 a', 'AD_CTA_CLICKED 7 b', 'AD_REWARDED 8 c']);
  life.end();
});

const entry = (message: string, category = 0): Entry => ({
  level: 'WARN',
  tag: 'Jar',
  category,
  message,
  exception: undefined,
  timeStamp: 5,
});

test('log lines from before the login are told after it, the newest 256', () => {
  const target = new ClientMonitoringTarget();
  const told: string[] = [];
  for (let line = 1; line <= 257; line++) target.write(entry(`${line}`));
  target.setAnalytics({ logEvent: (_, { message }) => void told.push(String(message)) });
  target.write(entry('now'));
  expect([told.length, told[0], told.at(-1)]).toEqual([257, '2', 'now']);
});

test.each([
  {
    about: 'a feature',
    category: Category.FEATURE,
    message: '',
    fields: { message: 'null', category: 'FEATURE', class_tag: 'Jar' },
    group: 'DEFAULT',
  },
  {
    about: 'two things',
    category: Category.API | Category.NETWORK,
    message: 'x',
    fields: { category: Category.API | Category.NETWORK },
    group: 'DEFAULT',
  },
  { about: 'monitoring', category: Category.MONITORING, message: 'x', fields: { category: 'MONITORING' }, group: 'Jar' },
])('a log line about $about as an event', ({ category, message, fields, group }) => {
  const told: unknown[] = [];
  const target = new ClientMonitoringTarget();
  target.setAnalytics({ logEvent: (...event) => void told.push(...event) });
  target.write(entry(message, category));
  expect(told).toEqual([
    'LOG',
    expect.objectContaining({ log_level: 'WARN', timestamp: '5', ...fields }),
    { group: 'LOGS', subGroup: group },
  ]);
});
