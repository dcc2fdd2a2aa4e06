import { RecordingContext } from '../graphics/recording-context.ts';

/**
 * What a machine may reach of the client: its code comes from outside, and from any other object there would be a way to
 * the player's session. `constructor` and prototypes are on no list.
 */
interface Reach {
  readonly reads: ReadonlySet<string>;
  readonly writes: ReadonlySet<string>;
}
const reach = (reads: string, writes = ''): Reach => ({ reads: new Set(reads.split(' ')), writes: new Set(writes.split(' ')) });

const wired = 'connect disconnect';
/** By the names of the platform's classes. */
const audio: Readonly<Record<string, Reach>> = {
  AudioContext: reach(
    'destination createGain createOscillator createBufferSource createBiquadFilter createBuffer createDynamicsCompressor currentTime sampleRate',
    'suspend resume close',
  ),
  AudioParam: reach('', 'value setValueAtTime linearRampToValueAtTime exponentialRampToValueAtTime setTargetAtTime cancelScheduledValues'),
  AudioBuffer: reach('', 'copyToChannel'),
  OscillatorNode: reach('frequency detune', `type start stop ${wired}`),
  AudioBufferSourceNode: reach('playbackRate detune', `buffer loop start stop ${wired}`),
  GainNode: reach('gain', wired),
  BiquadFilterNode: reach('frequency Q gain', `type ${wired}`),
  DynamicsCompressorNode: reach('', wired),
};

/** Stands for the page's global object, and has only what a machine may make. */
export class MachineWindow {
  readonly AudioContext: typeof AudioContext | undefined;

  constructor(hasWebAudio: boolean) {
    this.AudioContext = hasWebAudio ? globalThis.AudioContext : undefined;
  }
}
const makes = reach('AudioContext');
const canvas = reach('getContext');
const recording: Reach = { reads: RecordingContext.creators, writes: RecordingContext.calls };

function reachOf(object: unknown, studioCanvas: object | undefined): Reach | undefined {
  if (object instanceof MachineWindow) return makes;
  if (object instanceof RecordingContext) return recording;
  if (object !== undefined && object === studioCanvas) return canvas;
  const kind = Object.keys(audio).find((name) => {
    const type = (globalThis as Record<string, unknown>)[name];
    return typeof type === 'function' && object instanceof type;
  });
  return kind ? audio[kind] : undefined;
}

export class Sanitizer {
  constructor(private readonly studioCanvas: object | undefined) {}

  /** Whether the machine may make something with this member of the object, or read it. */
  mayRead(object: unknown, member: string): boolean {
    return reachOf(object, this.studioCanvas)?.reads.has(member) === true;
  }
  mayWrite(object: unknown, member: string): boolean {
    return reachOf(object, this.studioCanvas)?.writes.has(member) === true;
  }
  /** Canvases are all that a machine may add to the page. */
  mayAdd(name: string): boolean {
    return name.toLowerCase() === 'canvas';
  }
}
