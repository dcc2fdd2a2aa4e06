import type { Picture } from '../render/texture.ts';
import type { Files } from './platform.ts';

type Host = NonNullable<typeof __native>;

/** The host's kinds of files. It gives the bytes of what it takes for a packed texture, and of nothing else. */
const [IMAGE, BYTES] = [1, 8];

/** Files come from the host's cache. Pictures stay there: the graphics card gets them by their id. */
export function phoneFiles(host: Host, canvas: HTMLCanvasElement): Files {
  const load = (address: string, type: number) => new Promise<number>((done) => host.preloadResource(address, type, done));
  return {
    async request(address) {
      const status = await load(address, BYTES);
      return { ok: status === 200, status, blob: async () => new Blob([host.openResource(address, BYTES) as Uint8Array<ArrayBuffer>]) };
    },

    async picture(address) {
      const status = await load(address, IMAGE);
      const image = host.openResource(address, IMAGE) as HostImage | null;
      if (status !== 200 || !image) throw new Error(`${address} could not be loaded: ${status}`);
      return { width: image.width, height: image.height, data: image.id };
    },

    pixelsOf: (picture, side) => pixelsOf(picture, side, canvas.getContext('webgl2')!),
  };
}

interface HostImage {
  readonly id: string;
  readonly width: number;
  readonly height: number;
}

/** Asks the graphics card, since nobody else can read a picture here. */
function pixelsOf({ texture, at, size, offset = [0, 0], scale }: Picture, side: number, gl: WebGL2RenderingContext): Uint8ClampedArray {
  const [left, top, width, height] = at;
  const pixels = new Uint8Array(width * height * 4);
  gl.activeTexture(gl.TEXTURE0 + spareUnit);
  const copy = gl.createTexture();
  gl.bindTexture(gl.TEXTURE_2D, copy);
  texture.create(gl);
  const buffer = gl.createFramebuffer();
  gl.bindFramebuffer(gl.FRAMEBUFFER, buffer);
  gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, copy, 0);
  gl.readPixels(left, top, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  gl.bindFramebuffer(gl.FRAMEBUFFER, null);
  gl.deleteFramebuffer(buffer);
  gl.deleteTexture(copy);

  const small = new Uint8ClampedArray(side * side * 4);
  for (let y = 0; y < side; y++)
    for (let x = 0; x < side; x++) {
      const fromX = Math.floor((((x + 0.5) / side) * size[0] - offset[0]) * scale);
      const fromY = Math.floor((((y + 0.5) / side) * size[1] - offset[1]) * scale);
      if (fromX < 0 || fromY < 0 || fromX >= width || fromY >= height) continue;
      const from = (fromY * width + fromX) * 4;
      small.set(pixels.subarray(from, from + 4), (y * side + x) * 4);
    }
  return small;
}
const spareUnit = 31; // the game draws with lower ones
