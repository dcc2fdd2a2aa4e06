import { Category, logger } from '../../runtime/log.ts';
import { clamp, range } from '../../runtime/numbers.ts';

const log = logger('Video', Category.RESOURCES);

/** How ready a video element is. */
const HAS_METADATA = 1;
const LOADING = 2;

const next = (element: EventTarget, ...events: string[]) =>
  new Promise<void>((done) => {
    const heard = () => {
      for (const event of events) element.removeEventListener(event, heard);
      done();
    };
    for (const event of events) element.addEventListener(event, heard);
  });

/** What elements tell of an error; each browser has other parts of it. */
export type Trouble = Partial<Record<'id' | 'name' | 'message', string | undefined> & { code: number | undefined }>;
export const listed = (trouble: Trouble): string =>
  Object.entries(trouble)
    .flatMap(([part, value]) => (value ? `${part}: ${value}` : []))
    .join(', ');

/** Answers whether it has got there. */
export async function seekVideo(element: HTMLVideoElement, seconds: number): Promise<boolean> {
  if (!(element.readyState >= HAS_METADATA)) {
    if (import.meta.env?.DEV) log.warn('SEEKED: HAVE NO METADATA');
    return false;
  }
  const time = clamp(seconds, 0, element.duration);
  const isThere = () => Math.abs(element.currentTime - time) < 0.01;
  if (!element.seeking && isThere()) return true;
  const sought = next(element, 'seeked', 'error', 'emptied');
  element.currentTime = time;
  await sought;
  if (!isThere()) log.debug('SEEKED: FAIL');
  return isThere();
}

/** Answers "SUCCESS", or the name of what went wrong. */
export async function resolveVideoPlay(element: HTMLVideoElement): Promise<string> {
  try {
    const playing: Promise<void> | undefined = element.play();
    if (!playing) return element.paused ? 'UNKNOWN_ERROR' : 'SUCCESS';
    await playing;
    return 'SUCCESS';
  } catch (reason) {
    const { id, name, message } = (element.error ?? reason ?? {}) as Trouble;
    const { currentSrc = '', videoWidth, videoHeight, duration } = element;
    const source = `${duration > 0 ? `${videoWidth}x${videoHeight} ${duration}sec. ` : ''}${currentSrc.startsWith('blob:') ? 'from blob' : currentSrc}`;

    // Whoever stops a video that hasn't begun yet aborts it, and that is no trouble.
    if (name !== 'AbortError') log.warn(`Video \`${source}\` cannot playback: ${listed({ id, name, message })}`);
    return name || 'UNKNOWN_ERROR';
  }
}

/** Plays for a moment and goes back, so that the real start doesn't stutter. Answers as `resolveVideoPlay` does. */
export async function predecodeVideoData(element: HTMLVideoElement, isWantedMeanwhile: () => boolean): Promise<string> {
  const start = Math.max(0, element.currentTime);
  const outcome = await resolveVideoPlay(element);
  if (outcome !== 'SUCCESS') {
    if (import.meta.env?.DEV) log.warn(`Video '${element.currentSrc}' cannot be predecoded!`);
    return outcome;
  }
  await next(element, 'timeupdate', 'error', 'emptied');
  if (isWantedMeanwhile()) return outcome;
  element.pause();
  if (import.meta.env?.DEV) log.debug(`Video '${element.currentSrc}' predecoded at least for ${element.currentTime - start} sec.`);
  const isBack = await seekVideo(element, start);
  if (!isBack && import.meta.env?.DEV) log.warn(`Video '${element.currentSrc}' cannot be seeked at start!`);
  return outcome;
}

/** It loads, and has too little ahead: a fifth of a second while it plays, two seconds while it waits. */
export function isBuffering({ networkState, buffered, currentTime, paused }: HTMLVideoElement): boolean {
  if (networkState !== LOADING) return false;
  const loaded = range(buffered.length).find((i) => buffered.start(i) <= currentTime && currentTime <= buffered.end(i));
  return (loaded === undefined ? 0 : buffered.end(loaded) - currentTime) <= (paused ? 2 : 0.2);
}

let pen: CanvasRenderingContext2D | undefined;

/** The browser keeps the frames of a foreign server to itself, unless that allows more. */
export function canReadFrames(element: HTMLVideoElement): boolean {
  if (globalThis.__native) return true;
  try {
    pen ??= document.createElement('canvas').getContext('2d', { willReadFrequently: true })!;
    pen.drawImage(element, 0, 0, 1, 1);
    pen.getImageData(0, 0, 1, 1);
    return true;
  } catch (error) {
    pen = undefined; // it can never be read again
    log.warn(`Cannot get video frame texture: '${element.currentSrc}' by reason: ${error}`);
    return false;
  }
}
