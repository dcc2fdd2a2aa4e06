import type { Gl } from '../render/gl.ts';
import type { CompressedSource, TextureSource } from '../render/texture.ts';

const ETC1_ALPHA = 'image/etc1-alpha';

/** By the key that manifests have for them, the best first: the extension that a card needs. */
const extensions = {
  'image/astc': 'WEBGL_compressed_texture_astc',
  'image/etc2': 'WEBGL_compressed_texture_etc',
  'image/s3tc': 'WEBGL_compressed_texture_s3tc',
  'image/pvrtc': 'WEBGL_compressed_texture_pvrtc',
  'image/etc1': 'WEBGL_compressed_texture_etc1',
} as const;
type Key = keyof typeof extensions;

/** Those of the wanted keys that this card reads. */
export const enableCompressedTextures = (gl: Gl, wanted: readonly Key[] = Object.keys(extensions) as Key[]): Key[] =>
  wanted.filter((key) => gl.getExtension(extensions[key]));

/** Which of an entry's files this device loads: none, one, or one and its alpha. */
export function variantsOf(files: Readonly<Record<string, unknown>> | undefined, enabled: readonly string[]): string[] {
  const key = enabled.find((key) => files?.[key]);
  return !key ? [] : key === 'image/etc1' && files![ETC1_ALPHA] ? [key, ETC1_ALPHA] : [key];
}

/** Pixels are kept in blocks. */
interface Format {
  readonly format: number;
  readonly key: Key;
  readonly block: readonly [width: number, height: number, bytes: number];
}
const family = (key: Key, block: Format['block'], ...numbers: number[]) => numbers.map((format) => ({ format, key, block }));

export const astcFormats: readonly Format[] = '4x4 5x4 5x5 6x5 6x6 8x5 8x6 8x8 10x5 10x6 10x8 10x10 12x10 12x12'
  .split(' ')
  .map((block, i) => {
    const [width, height] = block.split('x').map(Number);
    return { format: 0x93b0 + i, key: 'image/astc', block: [width!, height!, 16] };
  });
const formats: readonly Format[] = [
  ...astcFormats,
  ...family('image/etc2', [4, 4, 8], 0x9274, 0x9276),
  ...family('image/etc2', [4, 4, 16], 0x9278),
  ...family('image/s3tc', [4, 4, 8], 0x83f0, 0x83f1),
  ...family('image/s3tc', [4, 4, 16], 0x83f2, 0x83f3),
  ...family('image/pvrtc', [4, 4, 8], 0x8c00, 0x8c02),
  ...family('image/pvrtc', [8, 4, 8], 0x8c01, 0x8c03),
  ...family('image/etc1', [4, 4, 8], 0x8d64),
];

/** A texture from the blocks at the start of `bytes`. `format` is WebGL's number. */
export function blocksOf(format: number, width: number, height: number, bytes: Uint8Array): CompressedSource {
  const known = formats.find((one) => one.format === format);
  if (!known) throw new Error(`It has the compressed format 0x${format.toString(16)}, which the game can't draw.`);
  const { key, block } = known;
  const least = key === 'image/pvrtc' ? 2 : 1;
  const length = Math.max(least, Math.ceil(width / block[0])) * Math.max(least, Math.ceil(height / block[1])) * block[2];
  if (width * height === 0 || length > bytes.length) throw new Error(`It doesn't hold ${width}×${height} pixels.`);
  return { width, height, format, extension: extensions[key], data: bytes.subarray(0, length) };
}

/** The first level of an ".astc" or ".ktx" file, whose colours count as multiplied with their alpha. Nothing for another kind of file. */
export function readCompressed(file: Uint8Array): CompressedSource | undefined {
  const view = new DataView(file.buffer, file.byteOffset, file.byteLength);
  const u32 = (at: number) => view.getUint32(at, true);
  if (file.length >= 16 && u32(0) === 0x5ca1ab13) {
    const known = astcFormats.find(({ block }) => block[0] === file[4] && block[1] === file[5]);
    if (!known) throw new Error(`Its blocks are ${file[4]}×${file[5]} pixels.`);
    return blocksOf(known.format, u32(7) & 0xffffff, u32(10) & 0xffffff, file.subarray(16));
  }
  return file.length >= 68 && u32(0) === 0x58544bab ? blocksOf(u32(28), u32(36), u32(40), file.subarray(68 + u32(60))) : undefined;
}

/** A card would show what it can't read as black. */
export function drawable(source: TextureSource, enabled: readonly string[]): TextureSource {
  if (!('extension' in source) || enabled.some((key) => extensions[key as Key] === source.extension)) return source;
  throw new Error(`It needs ${source.extension}, but this device reads ${enabled.join(', ') || 'no compressed textures'}.`);
}
