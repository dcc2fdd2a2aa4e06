/** The binary format: a mark, then one value. Each value is a byte for its type and what follows from that. */

const mark = 0x656e6f62;
/**
 * These numbers are written into files, so they must keep their values. TABLE has to stay the
 * highest, as `unpack` refuses any type above it.
 */
const [NUMBER, TEXT, LIST, TABLE] = [0, 1, 2, 3];

export function pack(tree: unknown): Uint8Array {
  const bytes: number[] = [];
  const word = (numbers: Uint32Array | Float32Array) => bytes.push(...new Uint8Array(numbers.buffer));
  const write = (value: unknown): void => {
    // Numbers are kept in 32 bits, so 0.1 comes back slightly changed.
    if (typeof value === 'number') return void (bytes.push(NUMBER), word(Float32Array.of(value)));
    const isText = typeof value === 'string';
    const fields = isText || Array.isArray(value) ? undefined : Object.entries(value as object).filter(([, field]) => field !== undefined);
    const items: readonly unknown[] = fields?.flat() ?? (isText ? [...new TextEncoder().encode(value)] : (value as unknown[]));
    bytes.push(fields ? TABLE : isText ? TEXT : LIST);
    // The count is of bytes for a text, of items for a list and of pairs for a table, whose names
    // and values are written in turn.
    word(Uint32Array.of(fields?.length ?? items.length));
    for (const item of items)
      if (isText) bytes.push(item as number);
      else write(item);
  };
  word(Uint32Array.of(mark));
  write(tree);
  return Uint8Array.from(bytes);
}

export function unpack(bytes: Uint8Array): unknown {
  const view = new DataView(bytes.buffer, bytes.byteOffset, bytes.length);
  if (bytes.length < 4 || view.getUint32(0, true) !== mark) throw new Error('This is no packed skeleton.');
  let at = 4;
  const read = (): unknown => {
    const type = view.getUint8(at);
    // This steps over the type and the four bytes after it, which hold the number or the length
    // and are then read at `at - 4`.
    at += 5;
    if (type === NUMBER) return view.getFloat32(at - 4, true);
    const length = view.getUint32(at - 4, true);
    // Each item takes at least one byte, so a length beyond the remaining bytes must be wrong.
    // Checking it first keeps a broken file from asking for a huge list.
    if (type > TABLE || length > bytes.length - at) throw new Error(`The value at byte ${at - 5} is broken.`);
    if (type === TEXT) return new TextDecoder().decode(bytes.subarray(at, (at += length)));
    return type === LIST ? Array.from({ length }, read) : Object.fromEntries(Array.from({ length }, () => [read(), read()]));
  };
  return read();
}
