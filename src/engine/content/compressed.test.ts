/*
 * Checks which form of an image a package loads, given the compressed formats that a card reads.
 * Small files built by hand stand behind a fake download; `loadedBy` runs a whole package load
 * over them and sums up the texture that came in one line, which the tests compare.
 */
import { expect, test } from 'vitest';
import { LogManager } from '../../runtime/log.ts';
import { AssetPackage } from './asset-package.ts';
import { Downloads } from './downloads.ts';
import { manifestIn } from './manifest.ts';

const words = (...numbers: number[]) => Buffer.from(Uint32Array.from(numbers).buffer);
/**
 * The reader finds the format at byte 28, the size of 8×4 at bytes 36 and 40, and the length of
 * the extra data, here 0, at byte 60. So the blocks begin after 17 words, at byte 68.
 */
const ktx = (format: number, bytes: number) => [
  words(0x58544bab, 0, 0, 0, 0, 0, 0, format, 0, 8, 4, 0, 0, 1, 1, 0, bytes),
  Buffer.alloc(bytes),
];
/**
 * Blocks of 6×6 cover 8×4 pixels with 2×1 of them, 32 bytes at 16 each. "short.ktx" needs 32 bytes
 * as well, but holds 16.
 */
const files: Record<string, BlobPart[]> = {
  'a.astc': [words(0x5ca1ab13), Buffer.from([6, 6, 1, 8, 0, 0, 4, 0, 0, 1, 0, 0]), Buffer.alloc(32)],
  'a.ktx': ktx(0x8d64, 16),
  'alpha.ktx': ktx(0x8d64, 16),
  'a.pvr': [words(0x03525650, 0, 11, 0, 0, 0, 4, 8, 1, 1, 1, 1, 0), Buffer.alloc(32)],
  'short.ktx': ktx(0x9278, 16),
};
const compressed = {
  'image/astc': 'a.astc',
  'image/etc1': 'a.ktx',
  'image/etc1-alpha': 'alpha.ktx',
  'image/s3tc': 'a.pvr',
  'image/etc2': 'short.ktx',
};
/**
 * The S3TC file has no size here, and its test expects the 7 bytes of the entry itself.
 */
const sizes = { 'image/astc': 48, 'image/etc1': 1000, 'image/etc1-alpha': 400 };
files['package-html5.json'] = [JSON.stringify({ assets: [{ type: 'image', name: 'a', url: 'a.png', size: 7, compressed, sizes }] })];

async function loadedBy(compressedTextures: string[]) {
  const downloads = new Downloads({
    request: async (address) => new Response(new Blob(files[address.replace('pack/', '')])),
    picture: async () => ({ width: 8, height: 4, data: 'png' }),
  });
  downloads.compressedTextures = compressedTextures;
  const pack = new AssetPackage();
  await pack.load({ path: 'pack', hasBip: false }, downloads, 0);
  const { source, width, alphas, isStraight } = pack.pictures.get('a')!.texture;
  const format = 'extension' in source ? source.format.toString(16) : 'png';
  return `${format}, ${width} wide, ${(await manifestIn('pack', downloads)).bytes} bytes${alphas ? ', alpha apart' : ''}${isStraight ? ', straight' : ''}`;
}

// The entry has no PVRTC file, so the second case goes on to ASTC. ETC1 comes with its alpha file,
// hence 1000 + 400 bytes.
test.each([
  { reads: [], gets: 'png, 8 wide, 7 bytes' },
  { reads: ['image/pvrtc', 'image/astc', 'image/etc1'], gets: '93b4, 8 wide, 48 bytes' },
  { reads: ['image/etc1'], gets: '8d64, 8 wide, 1400 bytes, alpha apart' },
  { reads: ['image/s3tc'], gets: '83f3, 8 wide, 7 bytes, straight' },
])('a card that reads $reads gets $gets', async ({ reads, gets }) => expect(await loadedBy(reads)).toBe(gets));

test('a file with too few blocks is left out, and the log names it', async () => {
  const lines: string[] = [];
  const target = LogManager.DEFAULT.addTarget('ERROR', 'FATAL', { write: ({ exception }) => void lines.push(exception!) });
  // The load itself succeeds without the picture; the error comes from reading `texture` of
  // undefined in `loadedBy`.
  await expect(loadedBy(['image/etc2'])).rejects.toThrow('texture'); // there is none to look at
  target.dispose();
  expect(lines).toEqual([expect.stringContaining("pack/short.ktx can't be read: It doesn't hold 8×4 pixels.")]);
});
