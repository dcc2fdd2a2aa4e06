/** Numbers in a record, and records in a line of the texture. */
export const RECORD = 8;
const LINE = 128;

/**
 * Records of eight numbers that the graphics card reads. They lie in a texture, four numbers in a pixel, and only the
 * lines in which something has changed are sent.
 */
export class Table {
  /** The same numbers, as whole ones and as fractions. */
  ints = new Int32Array(0);
  floats = new Float32Array(0);
  /** By line: 1 when it has changed since it was last sent. */
  changed = new Uint8Array(0);
  #sent = 0;

  get length(): number {
    return this.ints.length / RECORD;
  }

  /** Makes room for this many records, and for some more. */
  grow(length: number): void {
    if (length <= this.length) return;
    const lines = Math.ceil((length * 1.2) / LINE);
    const ints = new Int32Array(lines * LINE * RECORD);
    ints.set(this.ints);
    this.ints = ints;
    this.floats = new Float32Array(ints.buffer);
    this.changed = new Uint8Array(lines).fill(1);
  }

  /** These records have changed. */
  touch(from: number, to: number): void {
    for (let line = from >> 7; line << 7 < to; line++) this.changed[line] = 1;
  }

  /** Sends what has changed to the texture on this unit, and answers whether there was anything. */
  send(gl: WebGL2RenderingContext, unit: number): boolean {
    const { ints, changed } = this;
    const first = changed.indexOf(1);
    const isLarger = this.#sent !== changed.length;
    if (first < 0 && !isLarger) return false;
    const width = (LINE * RECORD) / 4;
    gl.activeTexture(gl.TEXTURE0 + unit);
    if (isLarger) {
      this.#sent = changed.length;
      gl.texImage2D(gl.TEXTURE_2D, 0, gl.RGBA32I, width, changed.length, 0, gl.RGBA_INTEGER, gl.INT, ints);
      changed.fill(0);
      return true;
    }
    for (let from = first; from >= 0; from = changed.indexOf(1, from)) {
      // One or two unchanged lines in between cost less than another call.
      let to = from + 1;
      while (changed[to] || changed[to + 1] || changed[to + 2]) to++;
      gl.texSubImage2D(gl.TEXTURE_2D, 0, 0, from, width, to - from, gl.RGBA_INTEGER, gl.INT, ints, from * LINE * RECORD);
      changed.fill(0, from, to);
    }
    return true;
  }

  /** For a card that has no tables: whether anything has changed since this was last asked. */
  takeChanges(): boolean {
    const isChanged = this.changed.includes(1);
    this.changed.fill(0);
    return isChanged;
  }

  /** The card has lost its texture. */
  forget(): void {
    this.#sent = 0;
  }
}
