/*
 * Checks how a format is chosen, how nodes follow the events of their video, and when a stream
 * counts as buffering. No video is loaded: plain event targets take the place of elements, and the
 * tests set their fields and dispatch events on them. What the elements are asked and what the
 * nodes emit goes into a log, whose order is compared as a whole. Globals are stubbed before a
 * node gets its source, because setting that creates the element at once.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { Signal } from '../../runtime/signal.ts';
import type { VideoFormat } from '../content/package.ts';
import { Game } from '../game/game.ts';
import { bestFormat } from './video-formats.ts';
import { VideoNode } from './video-node.ts';
import { isBuffering, seekVideo } from './video-steps.ts';

afterEach(() => void vi.unstubAllGlobals());

// `plays` is matched against the whole type: HEVC's ends in `codecs="hvc1"`, so /mp4$/ turns it
// down and takes only plain MP4.
test.each([
  { has: ['mp4', 'webm'], plays: /./, losesAlpha: false, gets: 'webm', why: 'transparent ones first' },
  { has: ['mp4', 'webm', 'merged-webm'], plays: /./, losesAlpha: true, gets: 'merged-webm', why: 'this browser would lose the alpha' },
  { has: ['mp4', 'hevc', 'merged-hevc'], plays: /mp4$/, losesAlpha: false, gets: 'mp4', why: 'the only one that it plays' },
  { has: ['hevc', 'merged-webm'], plays: /./, losesAlpha: false, gets: 'merged-webm', why: 'it may show HEVC without its alpha' },
  { has: ['webm'], plays: /mp4/, losesAlpha: false, gets: undefined, why: 'none fits' },
])('of $has a device gets $gets: $why', ({ has, plays, losesAlpha, gets }) => {
  const urls = Object.fromEntries(has.map((format) => [`video/${format}`, 'file']));
  // `losesAlpha` is passed as `onSafari`. In the second row webm, merged-webm and mp4 all play,
  // and the first that isn't plain WebM wins.
  const format: VideoFormat | undefined = bestFormat(urls, { canPlayType: (type) => (plays.test(type) ? 'maybe' : '') }, losesAlpha);
  expect(format?.replace('video/', '')).toBe(gets);
});

/** A video whose element answers `play` as told, and writes down what it is asked. */
function playing(answer: (film: { muted: boolean }) => string | undefined) {
  const log: string[] = [];
  const film = Object.assign(new EventTarget(), {
    muted: false,
    async play() {
      log.push(film.muted ? 'play muted' : 'play');
      const name = answer(film);
      // The function is async, so this rejects the promise of `play`, and `name` tells one refusal
      // from another as a DOMException's would.
      if (name) throw Object.assign(new Error(name), { name });
    },
    pause: () => log.push('pause'),
  });
  // The same object comes back whatever tag is asked for, so the test and the node hold one film.
  vi.stubGlobal('document', { createElement: () => film });
  const game = Object.assign(new Game(), { sounds: { changed: new Signal(), volumeOf: () => 1, isMuted: false } });
  // An https address makes it a stream, and `playing`, set after `source`, tunes a film that is
  // already there.
  const video = Object.assign(new VideoNode(game as never), { source: 'https://example.com/clip.webm', playing: true });
  video.failed.add(() => void log.push('failed'));
  video.ended.add(() => void log.push('ended'));
  // A timer fires only after the pending promise callbacks, so a refused `play` and the next try
  // are both in the log.
  return { video, film, after: () => new Promise((done) => setTimeout(() => done(log))) };
}

test('a video that may not be heard yet plays without sound', async () => {
  const { after } = playing(({ muted }) => (muted ? undefined : 'NotAllowedError'));
  expect(await after()).toEqual(['play', 'play muted']);
});

test('a video that is over says so, once', async () => {
  const { film, after } = playing(() => undefined);
  for (const _ of [1, 2]) film.dispatchEvent(new Event('ended'));
  // The node switches `playing` off before it emits `ended`, hence the order; an end that comes
  // while it isn't playing is dropped.
  expect(await after()).toEqual(['play', 'pause', 'ended']);
});

test('a video that is reset before it has come stays still', async () => {
  // Browsers reject a pending `play` this way when a pause interrupts it, which is neither a
  // failure nor a reason to try again.
  const { video, after } = playing(() => 'AbortError');
  video.reset();
  expect(await after()).toEqual(['play', 'pause']);
});

test('a video that is sent to another frame while it loads is seen when it gets there', () => {
  vi.stubGlobal('__native', {}); // nobody asks whether its frames may be read
  const { video, film } = playing(() => undefined);
  const seen = ['loadeddata', 'seeked'].map((event, i) => {
    // `readyState` is 1 at `loadeddata`, when only the metadata is there, and 2 at `seeked`, when
    // the current frame is too.
    Object.assign(film, { videoWidth: 320, videoHeight: 160, readyState: 1 + i });
    film.dispatchEvent(new Event(event));
    return video.shown !== undefined;
  });
  expect(seen).toEqual([false, true]);
});

test('a video that does not come is asked for three times, then nobody has to wait for it', async () => {
  const { film, after } = playing(() => 'NotSupportedError');
  // The first attempt counts: two errors each bring another `play`, and the third brings `failed`.
  for (let i = 0; i < 3; i++) film.dispatchEvent(new Event('error'));
  expect(await after()).toEqual(['play', 'play', 'play', 'failed']);
});

test('nobody waits for a place in a video that breaks on the way there', async () => {
  // The time stays at 0 whatever is set, so the place at 5 s is never reached and only the error
  // can settle the promise.
  const film = Object.defineProperty(new EventTarget(), 'currentTime', { get: () => 0, set: () => {} });
  const isThere = seekVideo(Object.assign(film, { readyState: 1, duration: 10 }) as never, 5);
  film.dispatchEvent(new Event('error'));
  expect(await Promise.race([isThere, new Promise((done) => setTimeout(done, 0, 'still waits'))])).toBe(false);
});

test('nodes that show one video of a package share its decoder: the first that plays drives it, the last ends it', () => {
  const log: string[] = [];
  const element = () =>
    Object.assign(new EventTarget(), {
      canPlayType: () => 'maybe',
      async play(this: HTMLVideoElement) {
        log.push(`${this.src} plays at ${this.playbackRate}`);
      },
      pause: () => log.push('pause'),
      removeAttribute() {},
      load: () => log.push('given back'),
    });
  vi.stubGlobal('document', { createElement: element });
  vi.stubGlobal('WasmVideoDecoderAPI', { isAvailable: true, createPlayer: () => (log.push('own decoder'), element()) });
  // The merged file together with `useWasmDecoder` leads to the page's decoder, though the plain
  // WebM would play as well.
  const entry = { folder: 'clips', useWasmDecoder: true, urls: { 'video/webm': 'plain', 'video/merged-webm': 'merged' } };
  const sounds = { changed: new Signal(), volumeOf: () => 1, isMuted: false };
  const game = Object.assign(new Game(), { sounds, content: { asset: () => entry } }) as never;
  const [first, second] = [2, 3].map((playbackRate) => Object.assign(new VideoNode(game), { playbackRate, source: 'clip', playing: true }));
  // The second node still views the film, so nothing is given back until that one goes too.
  first!.dispose();
  log.push('one is left');
  second!.dispose();
  expect(log).toEqual(['own decoder', 'clips/merged plays at 2', 'one is left', 'given back']);
});

test('a stream that gets finer or coarser is seen whole, as large as it began', () => {
  vi.stubGlobal('__native', {}); // nobody asks whether its frames may be read
  const { video, film } = playing(() => undefined);
  video.game.screen.add(video);
  // The index doubles as the time: 0 sends `loadeddata`, the later ones `resize`.
  const seen = [0, 320, 1280, 160].map((videoWidth, currentTime) => {
    Object.assign(film, { videoWidth, videoHeight: videoWidth / 2, currentTime });
    film.dispatchEvent(new Event(currentTime ? 'resize' : 'loadeddata'));
    // The node fetches the film's current picture in its animation, which needs a frame of the
    // game to run.
    video.game.frame(16);
    return video.shown && [video.shown.texture.width, video.shown.at, video.shown.size];
  });
  expect(seen).toEqual([
    undefined, // only its sound has come
    [320, [0, 0, 320, 160], [320, 160]],
    [1280, [0, 0, 1280, 640], [320, 160]],
    [160, [0, 0, 160, 80], [320, 160]],
  ]);
});

test.each([
  { ahead: 0.1, paused: false, is: true },
  { ahead: 0.3, paused: false, is: false },
  { ahead: 1.9, paused: true, is: true },
])('with $ahead s ahead, paused $paused, a stream is buffering: $is', ({ ahead, paused, is }) => {
  // The time 5 lies in the second range, from 4 to 5 + `ahead`; measuring the first, which ends at
  // 1, would be wrong.
  const buffered = { length: 2, start: (i: number) => [0, 4][i], end: (i: number) => [1, 5 + ahead][i] };
  expect(isBuffering({ networkState: 2, currentTime: 5, buffered, paused } as never)).toBe(is);
});
