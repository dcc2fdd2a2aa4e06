/** Draws pictures and parts of them, in units from the middle of the machine's area. */
const vertexShader = `
attribute vec2 place;
attribute vec2 at;
attribute vec4 tint;
uniform vec2 scale;
varying vec2 texel;
varying vec4 colour;
void main() {
  texel = at;
  colour = tint;
  gl_Position = vec4(place * scale, 0.0, 1.0);
}`;
const fragmentShader = `
precision mediump float;
uniform sampler2D picture;
varying vec2 texel;
varying vec4 colour;
void main() {
  gl_FragColor = texture2D(picture, texel) * colour;
}`;

/**
 * Two for place, two for at, four for tint. The offsets in the constructor and the order in draw
 * must both keep to this.
 */
const numbers = 8; // of a corner
/**
 * Two triangles that share the edge from 1 to 2. Bit 0 of a corner means right and bit 1 means
 * lower, so 3 is the lower right one.
 */
const corners = [0, 1, 2, 2, 1, 3];

export interface Picture {
  readonly texture: WebGLTexture;
  readonly width: number;
  readonly height: number;
}
export interface Part {
  readonly x: number;
  readonly y: number;
  readonly width: number;
  readonly height: number;
}
export interface Look {
  readonly alpha?: number;
  /** 1 as it is, 0 black. */
  readonly light?: number;
  /** Light that is added to what lies behind. */
  readonly isLight?: boolean;
}

/** Units that title and reels need, lying with the client's own things beside them. Upright those stand below. */
const stage = { lying: { width: 1050, height: 556, below: 0 }, upright: { width: 770, height: 556, below: 270 } };

/**
 * Collects corners as long as they share a texture and sends them in one call. A frame goes from
 * begin through draw and clip to end; without that end its last corners would stay behind.
 */
export class Brush {
  /** Units that fit into the area. */
  view = { width: 1280, height: 540 };
  /** So much higher all is drawn. */
  shift = 0;
  isUpright = false;
  readonly #scale: WebGLUniformLocation | null;
  readonly #vertices = new Float32Array(400 * corners.length * numbers);
  #count = 0;
  #texture: WebGLTexture | undefined;

  constructor(
    private readonly gl: WebGLRenderingContext,
    private readonly loadPixels: (address: string) => Promise<{ readonly width: number; readonly height: number }>,
  ) {
    const program = gl.createProgram();
    for (const [type, source] of [
      [gl.VERTEX_SHADER, vertexShader],
      [gl.FRAGMENT_SHADER, fragmentShader],
    ] as const) {
      const shader = gl.createShader(type)!;
      gl.shaderSource(shader, source);
      gl.compileShader(shader);
      gl.attachShader(program, shader);
    }
    // The places have to be bound before linking to count for this program. The pointers below
    // rely on 0, 1 and 2.
    for (const [i, name] of ['place', 'at', 'tint'].entries()) gl.bindAttribLocation(program, i, name);
    gl.linkProgram(program);
    gl.useProgram(program);
    this.#scale = gl.getUniformLocation(program, 'scale');
    gl.bindBuffer(gl.ARRAY_BUFFER, gl.createBuffer());
    for (const [i, size, offset] of [
      [0, 2, 0],
      [1, 2, 8],
      [2, 4, 16],
    ] as const) {
      gl.enableVertexAttribArray(i);
      gl.vertexAttribPointer(i, size, gl.FLOAT, false, numbers * 4, offset);
    }
    gl.enable(gl.BLEND);
    // Colours arrive already multiplied by alpha: they are added as they are, and what lies behind
    // is weakened by alpha. A corner with alpha 0 weakens nothing, which is how light is added.
    gl.blendFunc(gl.ONE, gl.ONE_MINUS_SRC_ALPHA);
    gl.clearColor(0.05, 0.02, 0.12, 1);
  }

  async load(address: string): Promise<Picture> {
    const { gl } = this;
    const image = await this.loadPixels(address);
    const { width, height } = image;
    const texture = gl.createTexture();
    gl.bindTexture(gl.TEXTURE_2D, texture);
    gl.pixelStorei(gl.UNPACK_PREMULTIPLY_ALPHA_WEBGL, true);
    gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA, gl.RGBA, gl.UNSIGNED_BYTE, image as ImageBitmap);
    // WebGL 1 shows pictures whose sides are no powers of two only with clamped edges and without
    // mipmaps, and the default filter would want mipmaps.
    for (const wrap of [gl.TEXTURE_WRAP_S, gl.TEXTURE_WRAP_T]) gl.texParameteri(gl.TEXTURE_2D, wrap, gl.CLAMP_TO_EDGE);
    for (const filter of [gl.TEXTURE_MIN_FILTER, gl.TEXTURE_MAG_FILTER]) gl.texParameteri(gl.TEXTURE_2D, filter, gl.LINEAR);
    this.#texture = undefined;
    return { texture, width, height };
  }

  /**
   * Chooses the stage and fits it in. 1280 by 540 is lying: the scale is 540 / 556, and the view
   * becomes about 1318 by 556. 720 by 1280 is upright: the scale is 720 / 770, the view 770 by
   * 1369, and the shift 278 + 270 - 684, about -136, so that the room below the reels ends at the
   * lower edge.
   */
  begin(size: { readonly width: number; readonly height: number }): void {
    const { gl } = this;
    this.isUpright = size.width < 1.4 * size.height;
    const { width, height, below } = stage[this.isUpright ? 'upright' : 'lying'];
    const scale = Math.min(size.width / width, size.height / (height + below));
    this.view = { width: size.width / scale, height: size.height / scale };
    this.shift = this.isUpright ? height / 2 + below - this.view.height / 2 : 0;
    gl.viewport(0, 0, size.width, size.height);
    gl.clear(gl.COLOR_BUFFER_BIT);
    gl.uniform2f(this.#scale, 2 / this.view.width, 2 / this.view.height);
  }

  /** A picture, or a part of it in pixels, with its middle there. */
  draw(picture: Picture, { x, y, width, height }: Part, { alpha = 1, light = 1, isLight = false }: Look = {}, part?: Part): void {
    // What waits must go out before the texture changes or the array overflows: 400 pictures of
    // six corners fill it exactly, and the next one sends them first.
    if (picture.texture !== this.#texture || (this.#count + corners.length) * numbers > this.#vertices.length) this.end();
    this.#texture = picture.texture;
    const from = part ?? { x: 0, y: 0, width: picture.width, height: picture.height };
    for (const corner of corners) {
      const [right, lower] = [corner & 1, corner >> 1];
      // The texture is premultiplied, so alpha has to dim the colours too: alpha 0.86 with light
      // 0.5 gives 0.43 for each colour and 0.86 for alpha.
      const colour = alpha * light;
      this.#vertices.set(
        [
          x + (right - 0.5) * width,
          this.shift - y - (lower - 0.5) * height,
          (from.x + right * from.width) / picture.width,
          (from.y + lower * from.height) / picture.height,
          colour,
          colour,
          colour,
          isLight ? 0 : alpha,
        ],
        this.#count++ * numbers,
      );
    }
  }

  /** Sends what has been drawn so far. */
  end(): void {
    // The first draw of all comes here too, while there is no texture yet.
    if (this.#count === 0) return;
    const { gl } = this;
    gl.bindTexture(gl.TEXTURE_2D, this.#texture!);
    gl.bufferData(gl.ARRAY_BUFFER, this.#vertices.subarray(0, this.#count * numbers), gl.DYNAMIC_DRAW);
    gl.drawArrays(gl.TRIANGLES, 0, this.#count);
    this.#count = 0;
  }

  /** Draws only there, in units; without a part everywhere again. */
  clip(size: { readonly width: number; readonly height: number }, part?: Part): void {
    // Corners drawn earlier still belong to the old clipping.
    this.end();
    const { gl, view } = this;
    if (!part) return gl.disable(gl.SCISSOR_TEST);
    const scale = size.width / view.width;
    gl.enable(gl.SCISSOR_TEST);
    // Scissors count pixels from the lower left, hence the part's lower edge here. In 1280 by 540,
    // a part 700 wide in the middle starts at pixel 300 and is 680 wide.
    gl.scissor(
      Math.round(size.width / 2 + (part.x - part.width / 2) * scale),
      Math.round(size.height / 2 + (this.shift - part.y - part.height / 2) * scale),
      Math.round(part.width * scale),
      Math.round(part.height * scale),
    );
  }
}
