import { afterEach, expect, test, vi } from 'vitest';
import { WebSpeaker } from './web-speaker.ts';

afterEach(() => void vi.unstubAllGlobals());

test('the game is heard from the first touch on, and again when a call or another app has silenced it', async () => {
  const page = new EventTarget();
  const contexts: FakeContext[] = [];
  class FakeContext {
    state = 'suspended';
    isAllowed = false;
    constructor() {
      contexts.push(this);
    }
    async resume() {
      if (!this.isAllowed) throw new Error('not now');
      this.state = 'running';
    }
  }
  vi.stubGlobal('AudioContext', FakeContext);
  vi.stubGlobal('document', { hidden: false });
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const speaker = new WebSpeaker();
  let isOpen = false;
  void speaker.opened.then(() => (isOpen = true));
  const after = async (event: string, state?: string, isAllowed = true) => {
    if (contexts[0]) Object.assign(contexts[0], { isAllowed, ...(state && { state }) });
    page.dispatchEvent(new Event(event));
    await new Promise((done) => setTimeout(done));
    return `${contexts[0]?.state}, open: ${isOpen}`;
  };
  expect([
    await after('visibilitychange'),
    await after('pointerup'),
    await after('pointerup'),
    await after('visibilitychange', 'interrupted', false),
    await after('pointerup'),
    contexts.length,
  ]).toEqual([
    'undefined, open: false',
    'suspended, open: false',
    'running, open: true',
    'interrupted, open: true',
    'running, open: true',
    1,
  ]);
});

test.each([
  { says: /ogg|mpeg/, decodes: 'a.ogg a.mp3', asks: ['a.ogg'] },
  { says: /ogg|mpeg/, decodes: 'a.mp3', asks: ['a.ogg', 'a.mp3'] },
  { says: /mpeg/, decodes: 'a.mp3', asks: ['a.mp3'] },
])('a browser that says it plays $says, and decodes $decodes, asks for $asks', async ({ says, decodes, asks }) => {
  vi.stubGlobal('addEventListener', () => {});
  vi.stubGlobal(
    'Audio',
    class {
      canPlayType = (type: string) => (says.test(type) ? 'maybe' : '');
    },
  );
  vi.stubGlobal(
    'OfflineAudioContext',
    class {
      async decodeAudioData(file: ArrayBuffer) {
        if (!decodes.includes(new TextDecoder().decode(file))) throw new Error('Decoding failed');
      }
    },
  );
  const asked: string[] = [];
  const get = async (address: string) => (asked.push(address), new Blob([address]));
  await new WebSpeaker().load({ 'audio/ogg': 'a.ogg', 'audio/mpeg': 'a.mp3' }, { get } as never, 0);
  expect(asked).toEqual(asks);
});
