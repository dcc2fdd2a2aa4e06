import type { VideoEntry, VideoFormat } from '../content/package.ts';

/** What plays a video: an element of the page, or whatever behaves like one. */
export type VideoPlayer = HTMLVideoElement & {
  /** Of a decoder that is no element: draws its frame, always on the same canvas. */
  currentFrame?(): HTMLCanvasElement;
};

/** A decoder that a page may bring along, for merged WebM. */
export interface WasmVideoDecoder {
  readonly isAvailable: boolean;
  createPlayer(): VideoPlayer;
}
declare global {
  var WasmVideoDecoderAPI: WasmVideoDecoder | undefined;
}

export const MediaSettings = {
  /** The page's decoder plays every video that it can, and not only those that ask for it. */
  USE_WASM_DECODER_FORCED: false,
  /** Shows streams that the game may not read, instead of the element that is looked for on the page. */
  altVideoStreamingOutput: undefined as HTMLVideoElement | HTMLCanvasElement | undefined,
};

export function wasmDecoderFor({ useWasmDecoder, urls }: VideoEntry): WasmVideoDecoder | undefined {
  const isWanted = (useWasmDecoder || MediaSettings.USE_WASM_DECODER_FORCED) && urls['video/merged-webm'] && !globalThis.__native;
  return isWanted && globalThis.WasmVideoDecoderAPI?.isAvailable ? globalThis.WasmVideoDecoderAPI : undefined;
}

/** Safari plays WebM too, but without its transparency. */
export const isSafari = (): boolean => /^((?!chrom|android).)*safari/i.test(globalThis.navigator?.userAgent ?? '');
const hevc = 'video/mp4; codecs="hvc1"';
/** The best first. */
const formats: Readonly<Record<VideoFormat, string>> = {
  'video/webm': 'video/webm',
  'video/hevc': hevc,
  'video/merged-webm': 'video/webm',
  'video/merged-hevc': hevc,
  'video/mp4': 'video/mp4',
};

/** The format that this device shows best. */
export function bestFormat(
  urls: VideoEntry['urls'],
  film: Pick<HTMLVideoElement, 'canPlayType'>,
  onSafari: boolean,
): VideoFormat | undefined {
  // A phone's host plays WebM with its alpha and no HEVC, whatever its elements say.
  const plays = (type: string) => (globalThis.__native && type !== 'video/mp4' ? type !== hevc : film.canPlayType(type));
  const possible = (Object.keys(formats) as VideoFormat[]).filter((format) => urls[format] && plays(formats[format]));
  // Safari alone shows the alpha of HEVC, and not that of WebM.
  return possible.find((format) => format !== (onSafari ? 'video/webm' : 'video/hevc')) ?? possible[0];
}

/** The file of the still picture that goes with a format. */
export function firstFrameOf({ firstFrame, firstFrames }: VideoEntry, format: VideoFormat | undefined): string | undefined {
  const files = format && firstFrames?.[format];
  return (files && (files['image/webp'] ?? files['image/png'] ?? Object.values(files)[0])) || firstFrame || undefined;
}

export type AutoplayMode = 'ANY' | 'MUTED' | 'PLAY' | 'DEFAULT' | 'OFF';
const autoplayModes = new Map<unknown, AutoplayMode>([
  ['any', 'ANY'],
  ['muted', 'MUTED'],
  ['play', 'PLAY'],
  ['true', 'DEFAULT'],
]);
export const autoplayModeOf = (value: unknown): AutoplayMode =>
  autoplayModes.get(value) ?? (value && typeof value !== 'string' ? 'DEFAULT' : 'OFF');
