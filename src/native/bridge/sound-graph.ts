/*
 * Stands in for the web's audio classes so that scripts can build and wire a graph. A context
 * creates the nodes and hands itself to those that are AudioNodes; gains and oscillators are plain
 * objects with just a few members. Only AudioBuffer holds real data, one array of samples for each
 * channel. Connecting stores no link, and starting, stopping or resuming changes no state.
 */
import { EventTarget } from './events.ts';

/**
 * The parts of the web's sound graph. They keep their settings and answer every call, but nothing is heard through them:
 * all sound goes through audio elements.
 */
export class AudioBuffer {
  readonly sampleRate: number;
  readonly length: number;
  readonly duration: number;
  readonly numberOfChannels: number;
  readonly #channels: readonly Float32Array[];

  constructor({ sampleRate, length = 0, duration, numberOfChannels }: Partial<AudioBufferOptions & { duration: number }> = {}) {
    this.sampleRate = sampleRate || 44_100;
    this.length = length;
    // Needs the sample rate set above. 22,050 samples without a given rate last 0.5 s, as the rate
    // falls back to 44,100. A given duration is taken without comparing it to the length.
    this.duration = duration || length / this.sampleRate;
    this.numberOfChannels = numberOfChannels || 1;
    this.#channels = Array.from({ length: this.numberOfChannels }, () => new Float32Array(length));
  }

  getChannelData(channel: number): Float32Array {
    const samples = this.#channels[channel];
    // Negative and fractional numbers end here too, as no array is stored under them. Otherwise
    // the caller gets the array itself, so writing to it changes the buffer.
    if (!samples) throw new Error(`Invalid channel number: ${channel}`);
    return samples;
  }
  copyToChannel(source: Float32Array, channel: number, offset = 0): void {
    // The samples must fit: 80 of them at offset 30 in a channel of 100 make set() throw a
    // RangeError.
    this.getChannelData(channel).set(source, offset);
  }
  copyFromChannel(destination: Float32Array, channel: number, offset = 0): void {
    // Reading past the end is cut short instead. With 100 samples, offset 90 and room for 20, ten
    // are copied and the rest of the destination stays as it was.
    destination.set(this.getChannelData(channel).subarray(offset, offset + destination.length));
  }
}

interface NodeOptions {
  readonly context?: BaseAudioContext;
  readonly channelCount?: number;
  readonly channelCountMode?: ChannelCountMode;
  readonly channelInterpretation?: ChannelInterpretation;
  readonly numberOfInputs?: number;
  readonly numberOfOutputs?: number;
}

export class AudioNode extends EventTarget {
  readonly context: BaseAudioContext | undefined;
  readonly channelCount: number;
  readonly channelCountMode: ChannelCountMode;
  readonly channelInterpretation: ChannelInterpretation;
  readonly numberOfInputs: number;
  readonly numberOfOutputs: number;

  constructor(options: NodeOptions = {}) {
    super();
    this.context = options.context;
    // Here and below, 0 counts as not given and yields the default as well.
    this.channelCount = options.channelCount || 2;
    this.channelCountMode = options.channelCountMode || 'max';
    this.channelInterpretation = options.channelInterpretation || 'speakers';
    this.numberOfInputs = options.numberOfInputs || 1;
    this.numberOfOutputs = options.numberOfOutputs || 1;
  }
  connect(destination: unknown): AudioNode | undefined {
    // Returning the target lets a.connect(b).connect(c) work. Anything that is no AudioNode, such
    // as a context's destination, gives undefined and so ends the chain.
    return destination instanceof AudioNode ? destination : undefined;
  }
  disconnect(): void {}
}

/**
 * Makes a new object each time, so nodes don't share settings. The limits are only there to be
 * read: a value outside them is kept.
 */
const parameter = (value: number, minValue: number, maxValue: number) => ({
  automationRate: 'k-rate',
  value,
  defaultValue: value,
  minValue,
  maxValue,
});

export class AnalyserNode extends AudioNode {
  readonly fftSize = 2048;
  /**
   * Half of fftSize, as the web's definition has it; change both together.
   */
  readonly frequencyBinCount = 1024;
  readonly maxDecibels = -10;
  readonly minDecibels = -90;
  readonly smoothingTimeConstant = 0.8;
}

export class DynamicsCompressorNode extends AudioNode {
  readonly attack = parameter(0.003, 0, 1);
  readonly knee = parameter(30, 0, 40);
  readonly ratio = parameter(12, 1, 20);
  readonly release = parameter(0.25, 0, 1);
  readonly threshold = parameter(-24, -100, 0);
  readonly reduction = 0;

  constructor(options: NodeOptions = {}) {
    // The default has to be filled in before super(), which would otherwise choose 'max'. A mode
    // given by the caller still wins.
    super({ ...options, channelCountMode: options.channelCountMode || 'clamped-max' });
  }
}

export class AudioScheduledSourceNode extends AudioNode {
  start(): void {}
  stop(): void {}
}

export class AudioBufferSourceNode extends AudioScheduledSourceNode {
  readonly detune = parameter(100, -Number.MAX_SAFE_INTEGER, Number.MAX_SAFE_INTEGER);
  readonly playbackRate = parameter(1, 0.5, 2);
  loop = false;
  loopStart = 0;
  loopEnd = 0;
  buffer: AudioBuffer | null;

  constructor({ buffer = null, ...options }: NodeOptions & { readonly buffer?: AudioBuffer | null } = {}) {
    // The buffer has been taken out of the options, so the parent gets only what it knows.
    super(options);
    this.buffer = buffer;
  }
}

export class BaseAudioContext extends EventTarget {
  /**
   * Stays so even after resume(), whose promise is fulfilled all the same; code that waits for
   * 'running' would wait forever.
   */
  readonly state = 'suspended';
  readonly sampleRate = 44_100;
  readonly currentTime = 0;
  readonly destination = {};

  createBuffer(numberOfChannels: number, length: number, sampleRate: number): AudioBuffer {
    // Rate and length together give the duration: 44,100 samples at 22,050 last 2 s.
    return new AudioBuffer({ numberOfChannels, length, sampleRate });
  }
  createGain(): object {
    return { gain: { value: 1, setValueAtTime() {} }, connect() {} };
  }
  createOscillator(): object {
    return { type: 'sine', frequency: { value: 440 }, start() {}, stop() {}, connect() {} };
  }
  createDynamicsCompressor(): DynamicsCompressorNode {
    return new DynamicsCompressorNode({ context: this });
  }
  createAnalyser(): AnalyserNode {
    return new AnalyserNode({ context: this });
  }
  createBufferSource(): AudioBufferSourceNode {
    return new AudioBufferSourceNode({ context: this });
  }
  async resume(): Promise<void> {}
  async suspend(): Promise<void> {}
}

export class AudioContext extends BaseAudioContext {
  async close(): Promise<void> {}
}

export class OfflineAudioContext extends BaseAudioContext {
  constructor(
    _channels: number,
    readonly length: number,
  ) {
    super();
  }
  async startRendering(): Promise<AudioBuffer> {
    // Whatever length was asked for, the result is an empty buffer with one channel of 0 samples.
    return new AudioBuffer();
  }
}
