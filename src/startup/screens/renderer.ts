const vertexShader = `#version 300 es
  uniform vec4 box;
  uniform vec4 part;
  out vec2 pixel;
  out float y;
  void main() {
    vec2 corner = vec2(gl_VertexID & 1, gl_VertexID >> 1);
    vec2 place = box.xy + corner * box.zw;
    pixel = part.xy + corner * part.zw;
    y = place.y;
    gl_Position = vec4(place * vec2(2, -2) + vec2(-1, 1), 0, 1);
  }`;
const fragmentShader = `#version 300 es
  precision highp float;
  uniform sampler2D picture;
  uniform vec3 window;
  in vec2 pixel;
  in float y;
  out vec4 color;
  void main() {
    color = texture(picture, pixel) * clamp(min(y - window.x, window.y - y) / window.z, 0.0, 1.0);
  }`;

/** The game binds lower ones, and remembers what it has bound. */
const unit = 31;
const allHeights = [-2, 3, 1] as const;

/** Left, top, width and height, as shares of a whole. */
export type Box = readonly [number, number, number, number];

export interface Quad {
  readonly image: HTMLImageElement;
  /** Of the picture. */
  readonly part: Box;
  /** On the screen. */
  readonly box: Box;
  /** What is above the first or below the second is not seen; it fades in over the length of the third. */
  readonly window?: readonly [number, number, number] | undefined;
}

/** Draws pictures, one after the other. On phones it shares the graphics card with the game, and leaves it as it was. */
export class Renderer {
  readonly #gl: WebGL2RenderingContext;
  readonly #program: WebGLProgram;
  readonly #uniforms: Readonly<Record<'box' | 'part' | 'window' | 'picture', WebGLUniformLocation | null>>;
  readonly #textures = new Map<HTMLImageElement, WebGLTexture>();

  constructor(private readonly canvas: HTMLCanvasElement) {
    // The same wishes as the game's, which gets this context later.
    const gl = canvas.getContext('webgl2', { alpha: false, antialias: false, depth: false, stencil: false });
    if (!gl) throw new Error('This device has no WebGL 2, which everything is drawn with.');
    this.#gl = gl;
    this.#program = gl.createProgram();
    for (const [kind, source] of [
      [gl.VERTEX_SHADER, vertexShader],
      [gl.FRAGMENT_SHADER, fragmentShader],
    ] as const) {
      const shader = gl.createShader(kind)!;
      gl.shaderSource(shader, source);
      gl.compileShader(shader);
      gl.attachShader(this.#program, shader);
      gl.deleteShader(shader);
    }
    gl.linkProgram(this.#program);
    const find = (name: string) => gl.getUniformLocation(this.#program, name);
    this.#uniforms = { box: find('box'), part: find('part'), window: find('window'), picture: find('picture') };
  }

  draw(quads: readonly Quad[]): void {
    const gl = this.#gl;
    const before = gl.getParameter(gl.CURRENT_PROGRAM) as WebGLProgram | null;
    gl.useProgram(this.#program);
    gl.viewport(0, 0, this.canvas.width, this.canvas.height);
    gl.clear(gl.COLOR_BUFFER_BIT);
    gl.enable(gl.BLEND);
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
    gl.activeTexture(gl.TEXTURE0 + unit);
    const { box, part, window, picture } = this.#uniforms;
    gl.uniform1i(picture, unit);
    for (const quad of quads) {
      gl.bindTexture(gl.TEXTURE_2D, this.#textures.get(quad.image) ?? this.#send(quad.image));
      gl.uniform4f(box, ...quad.box);
      gl.uniform4f(part, ...quad.part);
      gl.uniform3f(window, ...(quad.window ?? allHeights));
      gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
    }
    gl.useProgram(before);
  }

  #send(image: HTMLImageElement): WebGLTexture {
    const gl = this.#gl;
    const texture = gl.createTexture();
    this.#textures.set(image, texture);
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    const { RGBA, UNSIGNED_BYTE } = gl;
    // A phone's host has the pixels itself, and knows them by the image's id.
    if (globalThis.__native)
      gl.texImage2D(gl.TEXTURE_2D, 0, RGBA, image.width, image.height, 0, RGBA, UNSIGNED_BYTE, image.id as unknown as null);
    else gl.texImage2D(gl.TEXTURE_2D, 0, RGBA, RGBA, UNSIGNED_BYTE, image);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, false);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_MIN_FILTER, gl.LINEAR);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_S, gl.CLAMP_TO_EDGE);
    gl.texParameteri(gl.TEXTURE_2D, gl.TEXTURE_WRAP_T, gl.CLAMP_TO_EDGE);
    return texture;
  }

  /** Frees the graphics card of all other pictures. */
  keepOnly(images: ReadonlySet<HTMLImageElement>): void {
    for (const [image, texture] of this.#textures) {
      if (images.has(image)) continue;
      this.#gl.deleteTexture(texture);
      this.#textures.delete(image);
    }
  }

  dispose(): void {
    this.keepOnly(new Set());
    this.#gl.deleteProgram(this.#program);
  }
}
