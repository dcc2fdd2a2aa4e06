/*
 * Checks the order, retries and time limits of `Downloads` without a network or real waiting. Fake
 * timers run through the pauses, so cases that span a minute finish at once. Where only the
 * answers matter, `downloadsFrom` swaps the request function; the silent connection needs the real
 * one from `webFiles`, so there the global `fetch` is replaced instead. Failures are turned into
 * text with `String`, so one comparison covers both outcomes.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { webFiles } from '../platform/web-files.ts';
import { Downloads, LATER, NOW, SOON } from './downloads.ts';

beforeEach(() => void vi.useFakeTimers());
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

const downloadsFrom = (request: (address: string) => Promise<Response>) => new Downloads({ ...webFiles, request });

test('what the player waits for comes first, and a file that two want comes once', async () => {
  const asked: string[] = [];
  const downloads = downloadsFrom(async (address) => (asked.push(address), new Response(address)));
  const names = ['a', 'b', 'c', 'd', 'e', 'f'];
  const files = names.map((name) => downloads.get(name, LATER));
  // The six files above fill all six places, so these wait. The second 'sound' adds no request but
  // lifts the waiting one from LATER to NOW; it has waited longer than 'popup' and so goes before
  // it.
  const rest = [
    downloads.get('sound', LATER),
    downloads.get('next machine', SOON),
    downloads.get('popup', NOW),
    downloads.get('sound', NOW),
  ];
  await Promise.all([...files, ...rest]);
  expect(asked).toEqual([...names, 'sound', 'popup', 'next machine']);
});

test.each([
  { answers: [500, 'offline', 200], asks: 3, gives: 'the file', why: 'trouble may pass' },
  { answers: [0, 200], asks: 2, gives: 'the file', why: 'phones say 0 when the network is gone' },
  { answers: [500, 500, 503], asks: 3, gives: 'Error: a.png could not be loaded: 503', why: 'not for ever' },
  { answers: [404], asks: 1, gives: 'Error: a.png could not be loaded: 404', why: 'no means no' },
])('after $answers a file was asked for $asks times: $why', async ({ answers, asks, gives }) => {
  let asked = 0;
  const downloads = downloadsFrom(async () => {
    const answer = answers[asked++]!;
    if (typeof answer === 'string') throw new Error(answer);
    // The constructor of Response refuses status 0, and `Response.error()` is the way to get one.
    if (answer === 0) return Response.error();
    return new Response('the file', { status: answer });
  });
  const result = downloads.get('a.png').then((file) => file.text(), String);
  await vi.runAllTimersAsync();
  expect([await result, asked]).toEqual([gives, asks]);
});

// The first case takes 57 seconds in all and still succeeds: silence is counted from the last
// part, and the limit of 30 seconds holds only for web addresses, which 'a.png' is not.
test.each([
  { brings: [19, 19, 19], asks: 1, gives: '012', why: 'a slow network is one, too' },
  { brings: [1, 21, 1], asks: 3, gives: 'Error: a.png could not be loaded: The connection has gone silent', why: 'it has died on its way' },
])('a connection that brings something after $brings seconds is asked $asks times: $why', async ({ brings, asks, gives }) => {
  let asked = 0;
  vi.stubGlobal('fetch', async (_: string, { signal }: { readonly signal: AbortSignal }) => {
    asked++;
    let [at, part] = [brings.values(), 0];
    const body = new ReadableStream<Uint8Array>({
      start: (stream) => signal.addEventListener('abort', () => stream.error(signal.reason)),
      async pull(stream) {
        const { value, done } = at.next();
        if (done) return stream.close();
        await new Promise((come) => setTimeout(come, value * 1000));
        // After an abort the stream has already failed, and enqueueing into it would throw.
        if (!signal.aborted) stream.enqueue(new TextEncoder().encode(String(part++)));
      },
    });
    return new Response(body);
  });
  const result = new Downloads(webFiles).get('a.png').then((file) => file.text(), String);
  await vi.runAllTimersAsync();
  vi.unstubAllGlobals();
  expect([await result, asked]).toEqual([gives, asks]);
});

// The tries come at 0 and 300 ms; the last is due at 1800 but waits up to 10,000 ms more for the
// network, hence 11,800.
test.each([
  { wakes: 9000, gives: 'the file', at: 9000 },
  { wakes: 60_000, gives: 'Error: a.png could not be loaded: offline', at: 11_800 },
])('a device that finds its network $wakes ms after it has woken gets $gives', async ({ wakes, gives, at }) => {
  const page = new EventTarget();
  const device = { onLine: false };
  vi.stubGlobal('navigator', device);
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  setTimeout(() => {
    device.onLine = true;
    page.dispatchEvent(new Event('online'));
  }, wakes);
  const start = Date.now();
  const downloads = downloadsFrom(async () => {
    if (!device.onLine) throw new Error('offline');
    return new Response('the file');
  });
  const result = downloads.get('a.png').then((file) => file.text(), String);
  // Taken when the result settles, as the clock runs on to the last timer, even to 60,000.
  const came = result.then(() => Date.now() - start);
  await vi.runAllTimersAsync();
  expect([await result, await came]).toEqual([gives, at]);
});

test('downloads from the web that never end are given up, and make room for others', async () => {
  const downloads = downloadsFrom((address) => (address === 'ours' ? Promise.resolve(new Response('here')) : new Promise(() => {})));
  // Six that never answer hold every place, so 'ours' can start only once they time out.
  const stuck = [1, 2, 3, 4, 5, 6].map((i) => downloads.get(`https://slow.test/${i}`).catch(String));
  const ours = downloads.get('ours').then((file) => file.text());
  await vi.advanceTimersByTimeAsync(30_000);
  expect([await stuck[0], await ours]).toEqual(['Error: Timeout', 'here']);
});
