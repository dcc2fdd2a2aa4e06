import { withoutQuery } from '../../runtime/base/uri.ts';
import { minutes } from '../../runtime/durations.ts';
import { inTime } from '../../runtime/too-long.ts';
import { mayPass, NotFound, persist } from '../content/downloads.ts';
import { contextOf, type Gl, isWebGl2 } from '../render/gl.ts';
import type { Picture } from '../render/texture.ts';
import type { WriteWord } from '../text/typeface.ts';
import type { Files } from './platform.ts';
import { wordsWith } from './words.ts';

type Host = NonNullable<typeof __native>;

/** The host's kinds of files. It gives plain bytes only of those that it takes for the graphics card's, so packages and fonts are asked for as such, and for its own pen a font once more. */
const [IMAGE, TEXT, FONT, BYTES] = [1, 4, 5, 8];
const typeOf = (address: string) => (address.endsWith('.json') ? TEXT : BYTES);

/** Milliseconds after which an app counts as silent about a file. The download goes on, and whoever asks again soon waits for the same. */
const patience = { first: minutes(2), again: 5000 };

/** Changes in its place. All other files have a version in their address, so the host may keep them for good. */
const isListOfPackages = (address: string) => /^http.*\/tiny\.assets\.json$/.test(address);

/** The set of textures that a picture belongs to; 0 for one from elsewhere. */
const targetResolution = (address: string) => Number(/(?:^|\/)(\d+)W\//.exec(address)?.[1] ?? 0);

/** Files come from the host's cache. Pictures stay there: the graphics card gets them by their id. */
export function phoneFiles(host: Host, canvas: HTMLCanvasElement): Files {
  const gl = contextOf(canvas);
  const silent = new Set<string>();
  const load = async (address: string, type: number): Promise<number> => {
    const resolution = type === IMAGE ? targetResolution(address) : 0;
    const answer = new Promise<number>((done) => host.preloadResource(address, type, done, resolution));
    try {
      return await inTime(answer, silent.has(address) ? patience.again : patience.first, 'The app is silent');
    } catch {
      silent.add(address);
      return 0;
    }
  };
  const surface = document.createElement('canvas') as Surface;
  const pen = Object.assign(surface.getContext('2d')!, { fontUrl: '' });
  return {
    async request(address) {
      if (isListOfPackages(address)) return fetch(address);
      const status = await load(address, typeOf(address));
      if (status === 200 && !pen.fontUrl && address.endsWith('.woff')) {
        const whole = address.replace(/woff$/, 'ttf');
        if ((await load(whole, FONT)) === 200) pen.fontUrl = whole;
      }
      return {
        ok: status === 200,
        status,
        blob: async () => new Blob([host.openResource(address, typeOf(address)) as string | Uint8Array<ArrayBuffer>]),
      };
    },

    async picture(address) {
      const status = await persist(() => load(address, IMAGE), mayPass);
      const image = host.openResource(address, IMAGE) as HostImage | null;
      if (status !== 200 || !image)
        throw new (mayPass(status) ? Error : NotFound)(
          `${withoutQuery(address)} could not be loaded: Request failed, http status code: ${status}`,
        );
      return { width: image.width, height: image.height, data: image.id };
    },

    forget: (address) => void (address.startsWith('http') && host.removeResource(address)), // the app's own files must stay

    writeWord: wordsOn(surface, pen, gl),
  };
}

interface HostImage {
  readonly id: string;
  readonly width: number;
  readonly height: number;
}

/** Asks the graphics card, since nobody else can read pixels here. */
function read(gl: Gl, fill: () => void, [left, top, width, height]: Picture['at']): Uint8Array {
  const pixels = new Uint8Array(width * height * 4);
  const spareUnit = isWebGl2(gl) ? 31 : 7; // the game draws with lower ones
  gl.activeTexture(gl.TEXTURE0 + spareUnit);
  const copy = gl.createTexture();
  gl.bindTexture(gl.TEXTURE_2D, copy);
  fill();
  const before = gl.getParameter(gl.FRAMEBUFFER_BINDING) as WebGLFramebuffer | null;
  const buffer = gl.createFramebuffer();
  gl.bindFramebuffer(gl.FRAMEBUFFER, buffer);
  gl.framebufferTexture2D(gl.FRAMEBUFFER, gl.COLOR_ATTACHMENT0, gl.TEXTURE_2D, copy, 0);
  gl.readPixels(left, top, width, height, gl.RGBA, gl.UNSIGNED_BYTE, pixels);
  gl.bindFramebuffer(gl.FRAMEBUFFER, before);
  gl.deleteFramebuffer(buffer);
  gl.deleteTexture(copy);
  return pixels;
}

/** The host writes on a surface of its own, whose number stands for its pixels. */
type Surface = HTMLCanvasElement & { readonly _id: never };

/** The host writes with a font file that it has, and knows itself what to take for letters that the file lacks. */
function wordsOn(surface: Surface, pen: CanvasRenderingContext2D, gl: Gl): WriteWord {
  return wordsWith(surface, pen, (width, height) => {
    const fill = () => gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, width, height, 0, gl.RGBA, gl.UNSIGNED_BYTE, surface._id as null);
    return read(gl, fill, [0, 0, width, height]);
  });
}
