import type { Size } from '../nodes/values.ts';
import { blendFactors, blendFunctions, compareFunctions, premultiplied, type RenderState, stencilOperations } from './render-states.ts';

export type Gl = WebGLRenderingContext | WebGL2RenderingContext;

/** A phone's host answers every wish with its one context, so only the context can tell what it is. */
export const isWebGl2 = (gl: Gl): gl is WebGL2RenderingContext => 'texStorage2D' in gl;

export function contextOf(canvas: HTMLCanvasElement): Gl {
  const wishes = { alpha: false, antialias: false, depth: false, stencil: false };
  const gl = (canvas.getContext('webgl2', wishes) ?? canvas.getContext('webgl', wishes)) as Gl | null;
  if (!gl) throw new Error('This device has no WebGL, which the game draws with.');
  return gl;
}

/** Where a pass is drawn. */
export interface Surface {
  readonly units: Size;
  readonly pixels: Size;
  /** The rows of a texture count down, those of the canvas up. */
  readonly down: 1 | -1;
}

/** Compiles a program and uses it. Its `attributes` get their places in this order, and so do its `samplers`. */
export function link(
  gl: Gl,
  sources: readonly [vertex: string, fragment: string],
  samplers: readonly string[],
  attributes: readonly string[] = [],
): WebGLProgram {
  const program = gl.createProgram();
  const shaders = [gl.createShader(gl.VERTEX_SHADER)!, gl.createShader(gl.FRAGMENT_SHADER)!];
  for (const [i, shader] of shaders.entries()) {
    gl.shaderSource(shader, sources[i]!);
    gl.compileShader(shader);
    gl.attachShader(program, shader);
  }
  for (const [i, name] of attributes.entries()) gl.bindAttribLocation(program, i, name);
  gl.linkProgram(program);
  if (!gl.getProgramParameter(program, gl.LINK_STATUS) && !gl.isContextLost())
    throw new Error(`The shaders can't be used: ${gl.getProgramInfoLog(program)} ${shaders.map((shader) => gl.getShaderInfoLog(shader))}`);
  gl.useProgram(program);
  for (const [unit, name] of samplers.entries()) gl.uniform1i(gl.getUniformLocation(program, name), unit);
  return program;
}

/** Tells the card what differs from the state that it has. */
export function applyState(
  gl: Gl,
  { blend, depthStencil, cullMode }: RenderState,
  before: RenderState | undefined,
  { down }: Surface,
): void {
  const turn = (feature: number, isOn: boolean) => (isOn ? gl.enable(feature) : gl.disable(feature));
  if (blend !== before?.blend) {
    const { enable, colorWriteMask: mask, ...mix } = premultiplied(blend);
    turn(gl.BLEND, enable);
    gl.blendEquationSeparate(gl[blendFunctions[mix.blendFunction]], gl[blendFunctions[mix.blendAlphaFunction]]);
    gl.blendFuncSeparate(
      gl[blendFactors[mix.sourceBlendFactor]],
      gl[blendFactors[mix.destinationBlendFactor]],
      gl[blendFactors[mix.sourceAlphaBlendFactor]],
      gl[blendFactors[mix.destinationAlphaBlendFactor]],
    );
    gl.colorMask((mask & 1) > 0, (mask & 2) > 0, (mask & 4) > 0, (mask & 8) > 0);
  }
  if (depthStencil !== before?.depthStencil) {
    const { depthEnable, depthWriteEnable, depthFunction, stencilEnable, stencilFunction, fail, zFail, zPass } = depthStencil;
    turn(gl.DEPTH_TEST, depthEnable);
    gl.depthMask(depthWriteEnable || !depthEnable); // or it couldn't be cleared
    gl.depthFunc(gl[compareFunctions[depthFunction]]);
    turn(gl.STENCIL_TEST, stencilEnable);
    gl.stencilFunc(gl[compareFunctions[stencilFunction]], depthStencil.referenceValue, depthStencil.stencilMask);
    gl.stencilMask(depthStencil.stencilWriteMask);
    gl.stencilOp(gl[stencilOperations[fail]], gl[stencilOperations[zFail]], gl[stencilOperations[zPass]]);
  }
  if (!before) gl.frontFace(gl.CCW);
  if (cullMode !== before?.cullMode) {
    turn(gl.CULL_FACE, cullMode !== 'None');
    gl.cullFace(cullMode === (down > 0 ? 'Front' : 'Back') ? gl.FRONT : gl.BACK);
  }
}
