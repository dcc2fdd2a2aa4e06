import type { Gl } from './gl.ts';

const isPowerOfTwo = (count: number) => count > 0 && (count & (count - 1)) === 0;

/** Whether the browser draws through DirectX, as far as a page can guess: no browser says so. */
export function getAngle(gl: Gl, platform = globalThis.navigator.platform): 'Yes, D3D11' | 'Yes, D3D9' | 'No' {
  const renderer = gl.getParameter(gl.RENDERER) as string;
  const [thinnest, widest] = (gl.getParameter(gl.ALIASED_LINE_WIDTH_RANGE) ?? []) as Float32Array | []; // nothing while the card is lost
  const isOnWindows = platform === 'Win32' || platform === 'Win64';
  if (!isOnWindows || renderer === 'Internet Explorer' || renderer === 'Microsoft Edge' || thinnest !== 1 || widest !== 1) return 'No';
  const counts: number[] = [gl.MAX_VERTEX_UNIFORM_VECTORS, gl.MAX_FRAGMENT_UNIFORM_VECTORS].map((name) => gl.getParameter(name));
  return counts.every(isPowerOfTwo) ? 'Yes, D3D11' : 'Yes, D3D9';
}

/** What draws the game, for whoever looks into a complaint. */
export function getWebGLInfo(gl: Gl) {
  const card = gl.getExtension('WEBGL_debug_renderer_info');
  const text = (name: number | undefined) => (name === undefined ? '' : String(gl.getParameter(name)));
  const unMaskedRenderer = text(card?.UNMASKED_RENDERER_WEBGL);
  return {
    glVersion: text(gl.VERSION),
    shadingLanguageVersion: text(gl.SHADING_LANGUAGE_VERSION),
    vendor: text(gl.VENDOR),
    renderer: text(gl.RENDERER),
    unMaskedVendor: text(card?.UNMASKED_VENDOR_WEBGL),
    unMaskedRenderer,
    /** No card at all: the processor draws. So it is taken to be where the browser doesn't tell. */
    isSoftwareGL: !card || /SwiftShader|Software/.test(unMaskedRenderer),
    angle: getAngle(gl),
  };
}
