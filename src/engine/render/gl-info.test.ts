/*
 * Gives `getAngle` and `getWebGLInfo` fake contexts that answer `getParameter` from a few set
 * values, and checks what they conclude.
 */
import { expect, test, vi } from 'vitest';
import { getAngle, getWebGLInfo } from './gl-info.ts';
import type { Gl } from './gl.ts';

// 1024 is a power of two and 254 isn't, which alone decides between D3D11 and D3D9.
test.each([
  ['Win32', 'WebKit WebGL', [1, 1], 1024, 'Yes, D3D11'],
  ['Win64', 'WebKit WebGL', [1, 1], 254, 'Yes, D3D9'],
  ['Win32', 'Microsoft Edge', [1, 1], 1024, 'No'],
  ['Win32', 'WebKit WebGL', [1, 10], 1024, 'No'],
  ['MacIntel', 'WebKit WebGL', [1, 1], 1024, 'No'],
])('on %s, %s with lines %j and %i numbers: %s', (platform, RENDERER, ALIASED_LINE_WIDTH_RANGE, most, angle) => {
  const answers = { RENDERER, ALIASED_LINE_WIDTH_RANGE, MAX_VERTEX_UNIFORM_VECTORS: 1024, MAX_FRAGMENT_UNIFORM_VECTORS: most };
  // Each constant stands for its own name, so what `getAngle` passes to `getParameter` is the key
  // of its answer.
  const names = Object.fromEntries(Object.keys(answers).map((name) => [name, name]));
  const gl = { ...names, getParameter: (name: keyof typeof answers) => answers[name] };
  expect(getAngle(gl as unknown as Gl, platform)).toBe(angle);
});

test.each([
  ['ANGLE (Some Card)', false],
  ['Google SwiftShader', true],
  ['Software Rasterizer', true],
  [undefined, true],
])('with the card "%s" the processor draws: %s', (card, isSoftwareGL) => {
  // `getWebGLInfo` calls `getAngle` without a platform, which then reads `navigator`.
  vi.stubGlobal('navigator', { platform: 'Linux' });
  const getExtension = () => (card === undefined ? null : { UNMASKED_RENDERER_WEBGL: 'card' });
  const gl = { getExtension, getParameter: (name: string) => (name === 'card' ? card : '') };
  expect(getWebGLInfo(gl as unknown as Gl).isSoftwareGL).toBe(isSoftwareGL);
});
