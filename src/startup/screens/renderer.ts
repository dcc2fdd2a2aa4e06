// In the language of WebGL 1, which every host has.
const shaders = {
  vertex: `
    attribute vec2 corner;
    uniform vec4 box;
    varying vec2 pixel;
    varying float y;
    void main() {
      vec2 place = box.xy + corner * box.zw;
      pixel = corner;
      y = place.y;
      gl_Position = vec4(place * vec2(2, -2) + vec2(-1, 1), 0, 1);
    }`,
  fragment: `
    precision highp float;
    uniform sampler2D picture;
    uniform vec3 window;
    varying vec2 pixel;
    varying float y;
    void main() {
      gl_FragColor = texture2D(picture, pixel) * clamp(min(y - window.x, window.y - y) / window.z, 0.0, 1.0);
    }`,
};

const allHeights = [-2, 3, 1] as const;

/** Left, top, width and height, as shares of a whole. */
export type Box = readonly [number, number, number, number];

export interface Quad {
  readonly image: HTMLImageElement;
  /** On the screen. */
  readonly box: Box;
  /** What is above the first or below the second is not seen; it fades in over the length of the third. */
  readonly window?: readonly [number, number, number] | undefined;
}

/** Draws pictures, one after the other. On phones it shares the graphics card with the game, and leaves it as it was. */
export class Renderer {
  readonly #gl: WebGLRenderingContext;
  /** The last texture unit and the last attribute: the game uses lower ones, and remembers what it has bound. */
  readonly #unit: number;
  readonly #attribute: number;
  readonly #corners: WebGLBuffer;
  readonly #program: WebGLProgram;
  readonly #uniforms: Readonly<Record<'box' | 'window' | 'picture', WebGLUniformLocation | null>>;
  readonly #textures = new Map<HTMLImageElement, WebGLTexture>();

  constructor(private readonly canvas: HTMLCanvasElement) {
    // The same wishes as the game's, which gets this context later.
    const wishes = { alpha: false, antialias: false, depth: false, stencil: false };
    const gl = (canvas.getContext('webgl2', wishes) ?? canvas.getContext('webgl', wishes)) as WebGLRenderingContext | null;
    if (!gl) throw new Error('Failed to get "webgl" context from HTMLCanvasElement');
    this.#gl = gl;
    this.#unit = gl.getParameter(gl.MAX_COMBINED_TEXTURE_IMAGE_UNITS) - 1;
    this.#attribute = gl.getParameter(gl.MAX_VERTEX_ATTRIBS) - 1;
    this.#corners = gl.createBuffer();
    this.#withCorners(() => gl.bufferData(gl.ARRAY_BUFFER, new Float32Array([0, 0, 1, 0, 0, 1, 1, 1]), gl.STATIC_DRAW));
    this.#program = gl.createProgram();
    for (const [kind, source] of Object.entries(shaders)) {
      const shader = gl.createShader(kind === 'vertex' ? gl.VERTEX_SHADER : gl.FRAGMENT_SHADER)!;
      gl.shaderSource(shader, source);
      gl.compileShader(shader);
      if (!gl.getShaderParameter(shader, gl.COMPILE_STATUS))
        throw new Error(`${kind} shader of program "default" compile error: ${gl.getShaderInfoLog(shader)}`);
      gl.attachShader(this.#program, shader);
      gl.deleteShader(shader);
    }
    gl.bindAttribLocation(this.#program, this.#attribute, 'corner');
    gl.linkProgram(this.#program);
    const find = (name: string) => gl.getUniformLocation(this.#program, name);
    this.#uniforms = { box: find('box'), window: find('window'), picture: find('picture') };
  }

  draw(quads: readonly Quad[]): void {
    const gl = this.#gl;
    const before = gl.getParameter(gl.CURRENT_PROGRAM) as WebGLProgram | null;
    gl.useProgram(this.#program);
    gl.viewport(0, 0, this.canvas.width, this.canvas.height);
    gl.clear(gl.COLOR_BUFFER_BIT);
    gl.enable(gl.BLEND);
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
    gl.activeTexture(gl.TEXTURE0 + this.#unit);
    this.#withCorners(() => gl.vertexAttribPointer(this.#attribute, 2, gl.FLOAT, false, 0, 0));
    gl.enableVertexAttribArray(this.#attribute);
    const { box, window, picture } = this.#uniforms;
    gl.uniform1i(picture, this.#unit);
    for (const quad of quads) {
      gl.bindTexture(gl.TEXTURE_2D, this.#textures.get(quad.image) ?? this.#send(quad.image));
      gl.uniform4f(box, ...quad.box);
      gl.uniform3f(window, ...(quad.window ?? allHeights));
      gl.drawArrays(gl.TRIANGLE_STRIP, 0, 4);
    }
    gl.disableVertexAttribArray(this.#attribute);
    gl.useProgram(before);
  }

  #withCorners(use: () => void): void {
    const gl = this.#gl;
    const before = gl.getParameter(gl.ARRAY_BUFFER_BINDING) as WebGLBuffer | null;
    gl.bindBuffer(gl.ARRAY_BUFFER, this.#corners);
    use();
    gl.bindBuffer(gl.ARRAY_BUFFER, before);
  }

  #send(image: HTMLImageElement): WebGLTexture {
    const gl = this.#gl;
    const texture = gl.createTexture();
    this.#textures.set(image, texture);
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    const { RGBA, UNSIGNED_BYTE } = gl;
    // The app has the pixels itself, and knows them by the image's id.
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
    this.#gl.deleteBuffer(this.#corners);
    this.#gl.deleteProgram(this.#program);
  }
}
