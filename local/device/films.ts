import type { HostApi } from '../../src/native/api.ts';
import { pictures } from './files.ts';
import { resolve } from './network.ts';

/** What scripts may read of a video, and the page knows. */
export const known = ['readyState', 'currentTime', 'duration', 'paused', 'videoWidth', 'videoHeight'] as const;
export type FilmState = Pick<HTMLVideoElement, (typeof known)[number]>;
const settings = ['src', 'currentTime', 'loop', 'muted', 'playbackRate', 'preload', 'volume'] as const;
export type FilmCall = (typeof settings)[number] | 'play' | 'pause' | 'load' | 'removeAttribute';

/** Videos play in the page, which sends their pictures. Where WebGL wants pixels, a video stands for its latest one. */
export function filmsOf(tell: (film: number, call: FilmCall, value?: unknown) => void) {
  const films: { readonly element: HTMLVideoElement; readonly values: Record<string, unknown> }[] = [];
  const __createVideoElement: HostApi['__createVideoElement'] = () => {
    const id = films.length;
    const values: Record<string, unknown> = { readyState: 0, paused: true };
    const deeds = {
      HAVE_CURRENT_DATA: 2,
      canPlayType: (type: string) => (type === 'video/webm' ? 'maybe' : ''),
      play: async () => tell(id, 'play'),
      pause: () => tell(id, 'pause'),
      load: () => tell(id, 'load'),
      removeAttribute(name: string) {
        show(element);
        tell(id, 'removeAttribute', name);
      },
    };
    const element = Object.assign(new globalThis.EventTarget(), deeds) as unknown as HTMLVideoElement;
    for (const name of new Set([...known, ...settings]))
      Object.defineProperty(element, name, {
        get: () => values[name],
        set(value) {
          values[name] = value;
          tell(id, name as FilmCall, name === 'src' ? resolve(value) : value);
        },
      });
    films.push({ element, values });
    return element;
  };
  return {
    functions: { __createVideoElement },
    /** Something has happened to a video, or it has a new picture. */
    filmed(id: number, event: string, state: FilmState, picture?: VideoFrame) {
      const { element, values } = films[id]!;
      Object.assign(values, state);
      if (picture) show(element, picture);
      element.dispatchEvent(new Event(event));
    },
  };
}

/** Gives back the picture before. */
function show(film: HTMLVideoElement, picture?: VideoFrame): void {
  (pictures.get(film) as VideoFrame | undefined)?.close();
  if (picture) pictures.set(film, picture);
  else pictures.delete(film);
}
