import { mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import sharp from 'sharp';
import { afterEach, expect, test } from 'vitest';
import { shadow } from '../../assets/draw/light.ts';
import { box } from '../../assets/draw/shapes.ts';
import { path, picture } from '../../assets/draw/svg.ts';
import { draw, pack, type Packed } from './draw.ts';

const folders: string[] = [];
afterEach(() => folders.splice(0).forEach((folder) => rmSync(folder, { recursive: true })));

/** A half transparent orange card of 40 × 20 with a shadow, drawn 2 pixels a unit. */
async function build(): Promise<string> {
  const folder = mkdtempSync(join(tmpdir(), 'assets-'));
  folders.push(folder);
  const svg = picture(40, 20, () => path(box(0, 0, 40, 20), { fill: '#ff8040', opacity: 0.5, filter: shadow(6, 0, 1) }), 10);
  draw({ svg, scale: 2, file: `${folder}/card` });
  await pack({
    name: 'sheet',
    folder,
    scale: 2,
    effort: 4,
    pictures: [{ name: 'ui/card', file: `${folder}/card`, size: [40, 20], over: 10, scale: 2 }],
  });
  return folder;
}

test('a picture stands over its box and keeps its colour where it is transparent', async () => {
  const folder = await build();
  const { frames }: Packed = JSON.parse(readFileSync(`${folder}/packed.json`, 'utf8'));
  const { data } = await sharp(`${folder}/sheet.webp`)
    .extract({ left: 40, top: 4, width: 1, height: 1 })
    .raw()
    .toBuffer({ resolveWithObject: true });
  expect(frames['ui/card']).toEqual({ texture: 'sheet', at: [1, 1, 80, 52], size: [40, 20] });
  expect([...data]).toEqual([255, 128, 64, 128].map((value) => expect.closeTo(value, -1))); // compression may move it by a few steps
});

test('the same drawing gives the same files', async () => {
  const [first, second] = [await build(), await build()];
  for (const file of ['sheet.webp', 'packed.json'])
    expect(readFileSync(`${first}/${file}`).equals(readFileSync(`${second}/${file}`))).toBe(true);
});
