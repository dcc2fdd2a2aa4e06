import type { Create, Stage } from './adapter.ts';
import type { Scene } from './scenes.ts';

/** The part of the bench that runs in the browser, one page for each engine and scene. */
let scene: Scene;
let stage: Stage;
let gl: WebGL2RenderingContext;
let frames = 0;
let pictures: string[] = [];

const canvas = document.createElement('canvas');
document.body.append(canvas);

/** Waits until everything drawn so far is really there, so that no frame pays for the one before it. */
const settle = () => gl.readPixels(0, 0, 1, 1, gl.RGBA, gl.UNSIGNED_BYTE, new Uint8Array(4));

const { port1, port2 } = new MessageChannel();
port1.start();
/** Lets the browser do what it does between two frames. */
const rest = () =>
  new Promise<void>((done) => {
    port1.addEventListener('message', () => done(), { once: true });
    port2.postMessage(0);
  });

const pixelsOf = async (source: string) => {
  const image = new Image();
  image.src = source;
  await image.decode();
  const pen = new OffscreenCanvas(image.width, image.height).getContext('2d')!;
  pen.drawImage(image, 0, 0);
  return pen.getImageData(0, 0, image.width, image.height);
};

const difference = async (one: string, other: string) => {
  const [mine, theirs] = [await pixelsOf(one), await pixelsOf(other)];
  const across = Math.ceil(mine.width / 16);
  const squares = new Float64Array(across * Math.ceil(mine.height / 16));
  mine.data.forEach((value, i) => {
    const [x, y] = [(i >> 2) % mine.width, Math.floor((i >> 2) / mine.width)];
    squares[(y >> 4) * across + (x >> 4)]! += Math.abs(value - theirs.data[i]!);
  });
  const full = 255 * 3; // alpha is the same everywhere
  const sum = squares.reduce((total, square) => total + square, 0);
  return {
    mean: (sum / (mine.width * mine.height) / full) * 100,
    worst: (Math.max(...squares) / 256 / full) * 100,
  };
};

const bytesOf = (data: unknown, from = 0, length?: number) => {
  if (data instanceof ArrayBuffer) return data.byteLength;
  if (ArrayBuffer.isView(data)) {
    const unit = (data as Uint8Array).BYTES_PER_ELEMENT ?? 1;
    return length ? length * unit : data.byteLength - from * unit;
  }
  const { width = 0, height = 0 } = Object(data) as HTMLCanvasElement;
  return width * height * 4;
};

const bench = {
  async load(url: string, width: number, height: number) {
    scene = await (await fetch(url)).json();
    canvas.width = width;
    canvas.height = height;
  },

  /** Milliseconds from asking for the engine's code to the first finished picture. */
  async start(url: string) {
    const begin = performance.now();
    const { create }: { create: Create } = await import(url);
    stage = await create(canvas, scene);
    stage.frame(0);
    gl = (canvas.getContext('webgl2') ?? canvas.getContext('webgl')) as WebGL2RenderingContext;
    settle();
    return performance.now() - begin;
  },

  /**
   * Milliseconds of script in a frame: the mean of every ten frames in a row, so
   * that garbage collection and work put off to a later frame count. The wait
   * for the graphics card doesn't count. `between` is what happens from one frame to
   * the next, the browser's own work included: put-off work would show there.
   */
  async time(tens: number) {
    pictures = [];
    const means = { script: [] as number[], between: [] as number[] };
    for (let ten = 0; ten < tens; ten++) {
      let [spent, between] = [0, 0];
      for (let i = 0; i < 10; i++) {
        const before = performance.now();
        await rest();
        const begin = performance.now();
        stage.frame(++frames / 60);
        const end = performance.now();
        between += begin - before;
        spent += end - begin;
        if (ten === tens - 1 && i >= 8) pictures.push(canvas.toDataURL());
        settle();
      }
      means.script.push(spent / 10);
      means.between.push(between / 10);
    }
    return means;
  },

  /** Draw calls and uploaded bytes of a frame. Run it last: the counters stay in the context. */
  async count() {
    let [draws, bytes] = [0, 0];
    const watch = (owner: any, pattern: RegExp, note: (args: any[]) => void) => {
      for (const name in owner) {
        const real = pattern.test(name) && owner[name];
        if (!real) continue;
        owner[name] = (...args: unknown[]) => {
          note(args);
          return real.apply(owner, args);
        };
      }
    };
    for (const owner of [gl, gl.getExtension('ANGLE_instanced_arrays'), gl.getExtension('WEBGL_multi_draw')]) {
      watch(owner, /^(multiD|d)raw(Arrays|Elements|Range)/, () => draws++);
    }
    watch(gl, /^bufferData$/, ([, data, , from, length]) => (bytes += bytesOf(data, from, length)));
    watch(gl, /^bufferSubData$/, ([, , data, from, length]) => (bytes += bytesOf(data, from, length)));
    watch(gl, /^texImage/, (args) => (bytes += bytesOf(args.findLast((arg) => typeof arg === 'object'))));
    watch(gl, /^texSubImage/, (args) => {
      const [width, height, format, , data] = args.slice(4);
      if (ArrayBuffer.isView(data)) bytes += bytesOf(data, 0, width * height * (format === gl.RG ? 2 : 4));
      else bytes += bytesOf(args.at(-1));
    });
    await bench.time(1);
    return { draws: draws / 10, bytes: bytes / 10 };
  },

  /** Pictures of the scene at these times. */
  show(times: number[]) {
    pictures = times.map((t) => {
      stage.frame(t);
      return canvas.toDataURL();
    });
    return pictures;
  },

  /**
   * How far the pictures of the last `show`, or of the last two frames of `time`,
   * are from others, in percent of full scale: on average, and in the worst
   * square of 16 by 16 pixels, where a single missing sprite shows.
   */
  async compare(others: string[]) {
    const found = await Promise.all(pictures.map((picture, i) => difference(picture, others[i]!)));
    return {
      mean: Math.max(...found.map(({ mean }) => mean)),
      worst: Math.max(...found.map(({ worst }) => worst)),
    };
  },

  stop: () => stage.dispose(),
};

export type Bench = typeof bench;
Object.assign(globalThis, { bench });
