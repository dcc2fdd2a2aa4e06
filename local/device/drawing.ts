import type { CanvasText, HostApi, HostGl } from '../../src/native/api.ts';
import { pictures } from './files.ts';

const { OffscreenCanvas } = globalThis;

/** The graphics card, and the surfaces on which texts are drawn. Old phones have only WebGL 1. */
export function drawingOn(canvas: OffscreenCanvas, hasWebGl2: boolean): Partial<HostApi> {
  const gl = canvas.getContext(hasWebGl2 ? 'webgl2' : 'webgl', {
    alpha: false,
    antialias: false,
    depth: false,
    stencil: false,
  }) as unknown as HostGl | null;
  if (!gl) throw new Error(`This browser has no WebGL ${hasWebGl2 ? 2 : 1}.`);
  const upload = gl.texImage2D.bind(gl) as (...args: unknown[]) => void;
  const change = gl.texSubImage2D.bind(gl) as (...args: unknown[]) => void;
  Object.assign(gl, {
    _getWindowWidth: () => canvas.width,
    _getWindowHeight: () => canvas.height,
    texImage2D(...args: unknown[]) {
      const pixels = args.at(-1);
      // An id alone doesn't say how large the picture is. A video does.
      const picture = args.length === 9 || typeof pixels === 'object' ? pictures.get(pixels) : undefined;
      if (picture) upload(...args.slice(0, 3), ...args.slice(-3, -1), picture);
      else upload(...args);
    },
    texSubImage2D(...args: unknown[]) {
      if (args.length === 9) args[8] = pictures.get(args[8]) ?? args[8];
      change(...args);
    },
  });

  const pens = new Map<number, OffscreenCanvasRenderingContext2D>();
  const draw =
    (how: 'fillText' | 'strokeText') =>
    (...[surface, text, font, size, scaleX, scaleY, x, y]: CanvasText) => {
      const pen = pens.get(surface)!;
      pen.setTransform(scaleX, 0, 0, scaleY, 0, 0);
      write(pen, font, size)[how](text, x, y);
    };
  const measure = new OffscreenCanvas(1, 1).getContext('2d')!;
  function Context() {
    return gl;
  }
  return {
    __isSupportWebGL2: hasWebGl2,
    [hasWebGl2 ? 'WebGL2RenderingContext' : 'WebGLRenderingContext']: Context,
    __canvasReset(surface, width, height) {
      const canvas = new OffscreenCanvas(width, height);
      pens.set(surface, canvas.getContext('2d', { willReadFrequently: true })!);
      pictures.set(surface, canvas);
    },
    __canvasFillText: draw('fillText'),
    __canvasStrokeText: draw('strokeText'),
    __canvasMeasureText: (text, font, size) => write(measure, font, size).measureText(text),
  };
}

function write(pen: OffscreenCanvasRenderingContext2D, font: string, size: number): OffscreenCanvasRenderingContext2D {
  pen.font = `800 ${size}px ${font && `"${font}", `}sans-serif`; // the device's own has the letters that the file lacks
  pen.fillStyle = pen.strokeStyle = '#fff';
  return pen;
}
