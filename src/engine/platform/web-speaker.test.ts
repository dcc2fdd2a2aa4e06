/*
 * Tests the speaker against stubbed audio classes: when its sound opens, which recordings it asks
 * for, and which stretch of one it loops. The stubs have little more than what the speaker uses in
 * that test. They must stand before a speaker is made, since its construction already registers
 * the listeners for touches.
 */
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
      // A refusal leaves the state as it was, and the speaker waits for the next event.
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
    // Before the first touch there is no context to set. So the one that this touch creates still
    // refuses, and only the second touch opens the sound.
    if (contexts[0]) Object.assign(contexts[0], { isAllowed, ...(state && { state }) });
    page.dispatchEvent(new Event(event));
    // A timer fires after the promises that are pending, so `resume` and `opened` are through by
    // then.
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
  // Loading needs no touch, so the listeners can be dropped.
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
        // Each file holds its own address as its bytes, which tells the decoder what it was given.
        // In the second row `a.ogg` fails here, and the speaker goes on to `a.mp3`.
        if (!decodes.includes(new TextDecoder().decode(file))) throw new Error('Decoding failed');
        return { duration: 1 };
      }
    },
  );
  const asked: string[] = [];
  const get = async (address: string) => (asked.push(address), new Blob([address]));
  await new WebSpeaker().load({ 'audio/ogg': 'a.ogg', 'audio/mpeg': 'a.mp3' }, { get } as never, 0);
  expect(asked).toEqual(asks);
});

const rate = 44_100;
/** A sound of a second between so many samples of silence. */
const withSilence = (before: number, after: number) =>
  Float32Array.from({ length: before + rate + after }, (_, i) => (i >= before && i < before + rate ? 0.5 : 0));
// In the first row the name gives 1,000,000 microseconds, thus one second, while 46,105 samples
// last 1.045. The first 368 samples, a third of 1105, are silent, so the loop starts at 1105 /
// 44,100 = 0.025 seconds. In the second row sound is found there, and it starts at 0. The last two
// play whole: one is no longer than its name says, the other's name tells no length.
test.each([
  { browser: 'keeps all silence', file: 'a.d1000000.mp3', samples: withSilence(1105, 900), from: 1105 / rate },
  { browser: 'cuts off the silence before it', file: 'a.d1000000.mp3', samples: withSilence(0, 900), from: 0 },
  { browser: 'cuts off all silence', file: 'a.d1000000.mp3', samples: withSilence(0, 0), from: 0 },
  {
    browser: 'reads a file of somebody else',
    file: 'https://else.where/a.mp3',
    samples: withSilence(1105, 0),
    from: 0,
    length: 1 + 1105 / rate,
  },
])('a loop has no hole in a browser that $browser', async ({ file, samples, from, length = 1 }) => {
  const mp3 = Uint8Array.of(0xff, 0xfb, 0x90, 0); // 44,100 samples a second
  const started: unknown[] = [];
  class Node {
    gain = {};
    /**
     * Answers its target, as the speaker chains its calls.
     */
    connect = (to: unknown) => to;
    addEventListener() {}
  }
  class Source extends Node {
    constructor(_: unknown, { loop, loopStart, loopEnd }: AudioBufferSourceOptions) {
      super();
      started.push({ loop, loopStart, loopEnd });
    }
    start = (_: number, at: number) => void started.push(at);
  }
  // Touches at once, while the speaker is being made: `play` needs the context that this creates.
  vi.stubGlobal('addEventListener', (_: string, touched: () => void) => touched());
  vi.stubGlobal(
    'Audio',
    class {
      canPlayType = (type: string) => (type === 'audio/mpeg' ? 'maybe' : '');
    },
  );
  vi.stubGlobal(
    'AudioContext',
    class {
      state = 'running';
      currentTime = 0;
    },
  );
  vi.stubGlobal('AudioBufferSourceNode', Source);
  vi.stubGlobal('GainNode', Node);
  vi.stubGlobal('DynamicsCompressorNode', Node);
  const buffer = { duration: samples.length / rate, sampleRate: rate, getChannelData: () => samples };
  vi.stubGlobal(
    'OfflineAudioContext',
    class {
      decodeAudioData = async () => buffer;
    },
  );
  const play = await new WebSpeaker().load({ 'audio/mpeg': file }, { get: async () => new Blob([mp3]) } as never, 0);
  play({ volume: 1, loop: true, speed: 1, ended() {} });
  expect(started).toEqual([{ loop: true, loopStart: from, loopEnd: from + length }, from]);
});
