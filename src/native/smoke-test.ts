/** Shows one picture in every frame, to see that an app can draw, load and call: it runs in place of the game. */

import { host, type HostGl, type HostResource, ResourceType } from './api.ts';

const picture = 'public/assets/images/owl.png';
/**
 * Only the proportions matter, for the quad in `frame`; the upload takes its size from the loaded
 * resource.
 */
const shape = { width: 640, height: 602 };
/**
 * The order counts: the loop below takes index 0 as the vertex shader and index 1 as the fragment
 * shader.
 */
const shaders = [
  `attribute vec4 aPosition;
   attribute vec2 aTexture;
   varying vec2 at;
   void main() {
     gl_Position = aPosition;
     at = aTexture;
   }`,
  `precision mediump float;
   uniform sampler2D u_texture;
   varying vec2 at;
   void main() {
     gl_FragColor = texture2D(u_texture, at);
   }`,
];

host.__onFrame = frame;
const view = host.__native!.getGameView()!;
const gl = view.getContext('webgl') as unknown as HostGl;
host.log('view', view.width, view.height);

const program = gl.createProgram();
for (const [stage, source] of shaders.entries()) {
  const shader = gl.createShader(stage ? gl.FRAGMENT_SHADER : gl.VERTEX_SHADER)!;
  gl.shaderSource(shader, source);
  gl.compileShader(shader);
  if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS)) throw new Error(`shader ${stage} compile error: ${gl.getShaderInfoLog(shader)}`);
  gl.attachShader(program, shader);
}
gl.linkProgram(program);
const corners = gl.createBuffer();
const [position, at] = [gl.getAttribLocation(program, 'aPosition'), gl.getAttribLocation(program, 'aTexture')];
const sampler = gl.getUniformLocation(program, 'u_texture');
gl.enable(gl.BLEND);
gl.blendFunc(gl.SRC_ALPHA, gl.ONE_MINUS_SRC_ALPHA);
gl.useProgram(program);
// Unit 0 is the one made active below with `TEXTURE0`. A uniform goes to the program in use, so
// `useProgram` must come first.
gl.uniform1i(sampler, 0);
gl.enableVertexAttribArray(position);
gl.enableVertexAttribArray(at);
gl.activeTexture(gl.TEXTURE0);
const texture = textureOf(picture, { smooth: true, wrap: false });
host.log('made', program, corners, position, at, sampler, texture);
gl.viewport(0, 0, view.width, view.height);
gl.bindTexture(gl.TEXTURE_2D, texture);

/** It stays empty until the picture has come. */
function textureOf(address: string, { smooth, wrap }: { readonly smooth: boolean; readonly wrap: boolean }): WebGLTexture {
  const texture = gl.createTexture();
  host.__preloadResource(address, ResourceType.IMAGE, () => {
    // Opened only in the callback, once the preload is done.
    const { id, width, height } = host.__openResource(address, ResourceType.IMAGE) as Required<HostResource>;
    gl.bindTexture(gl.TEXTURE_2D, texture);
    // The host takes the resource's `id` where a browser would take the image or its pixels.
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, width, height, 0, gl.RGBA, gl.UNSIGNED_BYTE, id);
    // The default filter for shrinking needs mipmaps, which are not made here; without this the
    // texture would draw black.
    for (const filter of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER])
      gl.texParameteri(gl.TEXTURE_2D, filter, smooth ? gl.LINEAR : gl.NEAREST);
    // WebGL 1 can repeat only textures whose sides are powers of two, so one of 640 by 602 needs
    // `wrap: false`.
    for (const way of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) gl.texParameteri(gl.TEXTURE_2D, way, wrap ? gl.REPEAT : gl.CLAMP_TO_EDGE);
    gl.bindTexture(gl.TEXTURE_2D, null);
  });
  return texture;
}

function frame(): void {
  host.requestAnimationFrame(frame);
  gl.clearColor(0, 0, 0, 1);
  gl.clear(gl.COLOR_BUFFER_BIT);
  gl.useProgram(program);
  gl.bindTexture(gl.TEXTURE_2D, texture);
  // `bufferData` and both pointers below work on the buffer bound here.
  gl.bindBuffer(gl.ARRAY_BUFFER, corners);
  const scale = view.height / shape.height;
  // The picture fills the height, and x is its share of the width. A view of 1204 by 602 gives
  // scale 1 and x = 1 - 564 / 1204, about 0.53, leaving bars at the sides. In a narrow view x
  // exceeds 1 and the sides are cut off.
  const x = 1 - (view.width - shape.width * scale) / view.width;
  // Two triangles of three corners, each corner as x, y and then the place in the picture. The
  // bottom edge, y = -1, takes 1 there, because the picture's first row is its top.
  const quad = [-x, -1, 0, 1, x, -1, 1, 1, -x, 1, 0, 0, -x, 1, 0, 0, x, -1, 1, 1, x, 1, 1, 0];
  gl.bufferData(gl.ARRAY_BUFFER, new Float32Array(quad), gl.DYNAMIC_DRAW);
  // A corner is four floats of 4 bytes, hence 16 from one to the next; the place in the picture
  // starts after two of them, at byte 8.
  gl.vertexAttribPointer(position, 2, gl.FLOAT, false, 16, 0);
  gl.vertexAttribPointer(at, 2, gl.FLOAT, false, 16, 8);
  gl.drawArrays(gl.TRIANGLES, 0, 6);
  gl.bindTexture(gl.TEXTURE_2D, null);
}
