import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { documentOf, PageNode } from '../shared/testkit.ts';
import { vipChatSdk } from './api.ts';
import type { VipChatOptions } from './options.ts';
import { ServiceHttpClient } from './service-http-client.ts';

const { VipChatService, VipChatError } = vipChatSdk;

let body: PageNode;
let story: unknown[];
let lines: string;
/** What the chat's service says; an error is a lost connection. */
let answer: unknown;

beforeEach(() => {
  // Has to come before a service starts its interval, or the tests could not move that interval
  // forward.
  vi.useFakeTimers();
  body = new PageNode('body');
  [story, lines, answer] = [[], '', { unread: { messagesCount: 2 } }];
  // A bare event target is enough, as `hear` sends its messages through it.
  vi.stubGlobal('window', new EventTarget());
  vi.stubGlobal('Element', PageNode);
  vi.stubGlobal('document', documentOf(body));
  vi.spyOn(ServiceHttpClient.prototype, 'getUnreadMessages').mockImplementation(async () => {
    story.push('asked');
    if (answer instanceof Error) throw answer;
    return answer;
  });
});
afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});

/**
 * The given options are spread last, so a test can replace any of these.
 */
const makeService = (options: Partial<VipChatOptions> = {}) =>
  new VipChatService({
    chatUrl: 'https://chat.example/vip',
    hostUrl: 'https://api.example',
    sessionToken: () => 'secret',
    timerPeriod: 1000,
    logHandler: { log: (_, ...line) => void (lines += `${JSON.stringify(line)}\n`) },
    onUnreadMessagesStateChanged: ({ count }) => void story.push(count),
    onUpdateUnreadMessagesByTimerError: ({ message }) => void story.push(message),
    onChatFrameClosed: () => void story.push('closed'),
    ...options,
  });

/** The failure and what has caused it, from the outside in. */
const reasons = (error: unknown): string[] =>
  error instanceof Error ? [error.message, ...reasons((error as InstanceType<typeof VipChatError>).innerError)] : [];

/**
 * Starts a service and opens its chat, emptying the story in between so that it tells only of the
 * opening and what follows. A failure is written into the story too, so `opened` doesn't reject.
 * It is returned inside an object because an async function that returned the promise alone would
 * wait for the chat to close.
 */
async function openChat(options?: Partial<VipChatOptions>, ...where: Parameters<InstanceType<typeof VipChatService>['open']>) {
  const service = makeService(options);
  await service.initialize();
  story = [];
  const opened = service.open(...where).then(
    () => story.push('done'),
    (error: unknown) => story.push(...reasons(error)),
  );
  return { service, opened };
}

const frame = () => body.find('iframe');
/**
 * Plays a message from the chat's page. The default source is looked up at each call, so without a
 * frame on the page a source must be given.
 */
function hear(data: unknown, { source = frame()!.contentWindow as object, origin = 'https://chat.example' } = {}): void {
  window.dispatchEvent(Object.assign(new Event('message'), { data, source, origin }));
}

test('unread messages are counted again and again, but not while the player reads them', async () => {
  const service = makeService();
  await service.initialize();
  await vi.advanceTimersByTimeAsync(1000); // the same number
  const opened = service.open();
  await vi.advanceTimersByTimeAsync(5000);
  answer = { unread: { messagesCount: 0 } };
  service.close();
  await opened;
  answer = new Error('offline');
  await vi.advanceTimersByTimeAsync(1000);
  service.dispose();
  await vi.advanceTimersByTimeAsync(5000);
  // The start asks and reports 2. The first tick asks and finds the same number, so it reports
  // nothing. Five periods with the chat open ask nothing. Closing asks at once and reports 0
  // before 'closed'; the next tick fails, and after `dispose` none follows.
  expect(story).toEqual(['asked', 2, 'asked', 'asked', 0, 'closed', 'asked', 'Failed to update unread messages.']);
  // A failed look leaves the last known number in place.
  expect(service.unreadMessages.count).toBe(0);
});

test.each<[string, unknown, string | undefined]>([
  ['no record', {}, 'The answer says nothing of unread messages.'],
  ['nothing at all', null, 'The answer says nothing of unread messages.'],
  ['a number in words', { unread: { messagesCount: '<b>2</b>' } }, 'The number of unread messages is no whole number.'],
  ['no number', { unread: {} }, undefined],
])('an answer with %s is no count', async (_, given, reason) => {
  answer = given;
  const service = makeService();
  const failure = await service.initialize().then(() => [], reasons);
  expect(failure).toEqual(reason ? ['Failed to initialize VipChat.', 'Failed to update unread messages.', reason] : []);
  // A refused answer leaves the 0 of the beginning, while a record without a number is accepted
  // and makes the count undefined.
  expect(service.unreadMessages.count).toBe(reason ? 0 : undefined);
  answer = { unread: { messagesCount: 3 } };
  if (reason) await service.initialize(); // it may be tried again
  else await vi.advanceTimersByTimeAsync(1000);
  expect(service.unreadMessages.count).toBe(3);
});

test('the chat hears who is asking, appears when it is ready, and the token stands in no log line', async () => {
  const service = makeService();
  await service.initialize();
  const opened = service.openWithPopId('a&b', new Map<string, unknown>([['tier', 2]]));
  // Read before the message, which makes the frame visible.
  const hidden = frame()!.style['visibility'];
  hear({ action: 'HIDE_CLOSE_BUTTON' }, { source: { parent: frame()!.contentWindow } }); // a frame inside the chat's page
  expect([Reflect.get(frame()!, 'src'), hidden, frame()!.style['visibility'], body.find('a')]).toEqual([
    'https://chat.example/vip/?sessionToken=secret&popupId=a%26b&tier=2',
    'hidden',
    'visible',
    undefined,
  ]);
  // Twice the 30 s within which the page must be ready: once it is, that limit no longer ends the
  // chat.
  await vi.advanceTimersByTimeAsync(60_000);
  hear({ exitCode: 'USER_CANCELED' });
  await opened;
  expect([service.isOpened, body.children]).toEqual([false, []]);
  // The parameter's name stays in the log and its value is cut out.
  expect(lines).toContain('Dialog url: https://chat.example/vip/?sessionToken=&popupId');
  expect(lines).not.toContain('secret');
});

test.each<[string, () => unknown, string[]]>([
  ['its close button', () => body.find('a')!.tell('click'), ['asked', 'closed', 'done']],
  ['its last word', () => hear({ action: 'HIDE_CLOSE_BUTTON', exitCode: 'USER_CANCELED' }), ['asked', 'closed', 'done']],
  [
    'its own trouble',
    () => hear({ exitCode: 'NOT_AVAILABLE' }),
    ['asked', 'closed', 'Failed to open vip chat.', "Vip chat isn't available."],
  ],
  [
    'never coming',
    () => vi.advanceTimersByTime(30_000),
    ['asked', 'closed', 'Failed to open vip chat.', 'Iframe error when loading chat.', 'The page has not been ready within 30 s.'],
  ],
])('the chat ends with %s', async (_, happens, expected) => {
  // A period far beyond the 30 s of the last case, so that the one 'asked' comes from closing and
  // not from the timer.
  const { opened } = await openChat({ timerPeriod: 1_000_000 });
  happens();
  await opened;
  expect([story, body.children]).toEqual([expected, []]);
});

test("a page's options may be an object with a state of its own, and its chat needs no parameters", async () => {
  const page = {
    heard: [] as unknown[],
    // Works only when called as a method of the options. `makeService` spreads `page` into a new
    // object, but both hold the same array, so what is pushed here shows in `page.heard`.
    onUnreadMessagesStateChanged({ count }: { count?: number | undefined }) {
      this.heard.push(count);
    },
    onChatFrameClosed() {
      this.heard.push('closed');
    },
  };
  const service = makeService(page);
  await service.initialize();
  // With null for both, the address carries the token and no further parameter.
  const opened = service.openWithPopId(null, null);
  const address = String(Reflect.get(frame()!, 'src'));
  service.close();
  await opened;
  expect(address).toBe('https://chat.example/vip/?sessionToken=secret');
  expect(page.heard).toEqual([2, 'closed']);
});

test('only the page in the frame is heard', async () => {
  const { service } = await openChat();
  const end = { exitCode: 'USER_CANCELED' };
  // Each of these four breaks one condition: the sender, the origin, or a message that is an
  // object.
  hear(end, { source: {} });
  // Begins like the right origin, so comparing only the beginning would let it through.
  hear(end, { origin: 'https://chat.example.evil.example' });
  hear('USER_CANCELED');
  hear(null);
  expect(service.isOpened).toBe(true);
});

test.each<[string, Partial<VipChatOptions>, string | undefined, string]>([
  ['a script for its address', { chatUrl: 'javascript:alert(1)//' }, undefined, 'The address of the chat is no web address.'],
  ['no container', {}, '#no', "Element not found (document.querySelector('#no'))."],
])('with %s nothing is opened', async (_, options, container, reason) => {
  const { opened } = await openChat(options, undefined, container);
  await opened;
  // No 'asked' here, since no chat was shown, yet the closing callback is told all the same.
  expect([story, body.children]).toEqual([['closed', 'Failed to open vip chat.', reason], []]);
});

test('nothing works before the start, and one chat is open at a time', async () => {
  const service = makeService();
  const first = 'Vip chat must be initialized first.';
  expect(await service.open().catch(reasons)).toEqual(['Failed to open vip chat.', first]);
  expect(() => service.close()).toThrow('Failed to close vip chat.');
  // Unlike `open` and `close`, this throws the reason itself, with no outer error around it.
  expect(() => service.dispose()).toThrow(first);
  await service.initialize();
  expect(await service.initialize().catch(reasons)).toEqual(['Failed to initialize VipChat.', 'Vip chat is already initialized.']);
  // Not awaited, since it settles only when the chat closes.
  void service.open();
  expect(await service.open().catch(reasons)).toEqual(['Failed to open vip chat.', 'Vip chat is already opened.']);
  // Guards the public surface: a name added to the SDK object or taken from it changes the number.
  expect([service.isOpened, Object.keys(vipChatSdk).length]).toEqual([true, 11]);
});
