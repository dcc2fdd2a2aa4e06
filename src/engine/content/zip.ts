/*
 * Unpacks a whole zip in memory, led by the directory at its end: find the end record, walk the
 * entries, and for each check the local header, unpack and compare the checksum. The first entry
 * that fails throws, so a caller gets all files or none.
 */
import { inflateSync, strFromU8 } from 'fflate';

/** Bytes that a zip may unpack to. */
const largest = 2 ** 28;
const [END, ENTRY, FILE] = [0x06054b50, 0x02014b50, 0x04034b50];
const [STORED, DEFLATED] = [0, 8];

/** The files of a zip by their names, each held against its checksum. */
export function unzip(zip: Uint8Array): Map<string, Uint8Array> {
  const view = new DataView(zip.buffer, zip.byteOffset, zip.byteLength);
  const [u16, u32] = [(at: number) => view.getUint16(at, true), (at: number) => view.getUint32(at, true)];
  let end = zip.length - 22;
  // Searched backwards, as a comment of any length may follow the record. Fewer than 22 bytes fail
  // at once.
  while (end >= 0 && u32(end) !== END) end--;
  if (end < 0) throw new Error('This is no zip, or its end is missing.');

  const files = new Map<string, Uint8Array>();
  // `room` is shared by all entries: two files of 2 ** 27 bytes just fit, and one more byte
  // throws.
  let [at, room] = [u32(end + 16), largest];
  for (let i = 0; i < u16(end + 10); i++) {
    if (at + 46 > end || u32(at) !== ENTRY) throw new Error(`Entry ${i} of its directory is broken.`);
    const name = strFromU8(zip.subarray(at + 46, at + 46 + u16(at + 28)));
    const [method, checksum, stored, length, file] = [u16(at + 10), u32(at + 16), u32(at + 20), u32(at + 24), u32(at + 42)];
    const broken = (why: string) => new Error(`The file "${name}" in it ${why}.`);
    const isThere = file + 30 <= end && u32(file) === FILE && strFromU8(zip.subarray(file + 30, file + 30 + u16(file + 26))) === name;
    if (!isThere) throw broken(`isn't where the directory says`);
    if ((room -= length) < 0) throw broken(`takes it beyond ${largest} bytes`);
    if (method !== STORED && method !== DEFLATED) throw broken(`is packed by the unknown method ${method}`);
    // The local header has its own extra field, whose length may differ from the directory's.
    const start = file + 30 + u16(file + 26) + u16(file + 28);
    const packed = zip.subarray(start, start + stored);
    // A stored file stays a view into the zip's memory. For a packed one the stated length is
    // allocated, so `room` is checked before.
    const bytes = method === STORED ? packed : inflateSync(packed, { out: new Uint8Array(length) });
    if (crc32(bytes) !== checksum) throw broken(`doesn't match its checksum`);
    // Folders are checked like files but not kept; of two files with one name, the later stays.
    if (!name.endsWith('/')) files.set(name, bytes);
    at += 46 + u16(at + 28) + u16(at + 30) + u16(at + 32);
  }
  if (at !== u32(end + 16) + u32(end + 12)) throw new Error('Its directory has more entries than it says.');
  return files;
}

const remainders = Int32Array.from({ length: 256 }, (_, byte) => {
  for (let bit = 0; bit < 8; bit++) byte = byte & 1 ? 0xedb88320 ^ (byte >>> 1) : byte >>> 1;
  return byte;
});
function crc32(bytes: Uint8Array): number {
  // Starts with all bits set and is inverted at the end, so no bytes give 0. `>>> 0` makes it
  // unsigned, like the number read from the zip.
  let crc = -1;
  for (let i = 0; i < bytes.length; i++) crc = remainders[(crc ^ bytes[i]!) & 255]! ^ (crc >>> 8);
  return ~crc >>> 0;
}
