import { readFileSync } from 'node:fs';
import { picture } from '../../assets/draw/svg.ts';
import type { Drawing, Drawings } from '../../assets/package.ts';
import type { Stills } from '../../assets/stills/still.ts';
import { elsewhere } from './cores.ts';
import type { Draw, Pack, Packed, PackedPicture, Save, Shrink } from './draw.ts';
import { naming } from './errors.ts';
import { hash, kept } from './kept.ts';

/** Textures are 2048 wide at most, with a border. */
const mostPixels = 2040;
const sheetArea = 2_400_000;
/** Tests see what is drawn, not how finely, and don't listen. As many pictures share a texture as ever. */
export const isRough = Boolean(process.env['ROUGH_ASSETS']);
const fineness = isRough ? 1 / 4 : 1;
/** In tests, and while somebody works on them, pictures come sooner, and a tenth larger. */
const effort = isRough || process.env['PICTURES_SOON'] ? 2 : 4;
const isBackdrop = ({ size: [width, height] }: Pick<Drawing, 'size'>) => width * height > 1280 * 720;

const tools = new URL('draw.ts', import.meta.url);
/** Changes whenever pictures are drawn or packed differently, so that nothing old is kept. */
const version = hash(readFileSync(tools));

/** Pictures as text: enough to know what is new. */
const sketch = (pictures: Drawings) =>
  Object.entries(pictures).map(([name, { size, draw, slice, over = 28, detail = 1, maxScale = Infinity }]) => {
    const svg = picture(...size, draw, over);
    return { name, svg, key: hash(version, svg), size, over, detail, maxScale, ...(slice && { slice }) };
  });
type Sketch = ReturnType<typeof sketch>[number];

/** A picture as it goes onto a texture, and how it is drawn. */
interface Part {
  readonly svg: string;
  /** Names the drawing at this scale. */
  readonly key: string;
  readonly picture: Omit<PackedPicture, 'file'>;
  /** Backdrops take long to draw. They are drawn once, as this, and made smaller for the other sets, unless they are rough anyway. */
  readonly finest?: Part;
}
function partOf(one: Sketch, scale: number): Part {
  const { svg, key, detail, maxScale, ...look } = one;
  const most = Math.min(maxScale, mostPixels / (Math.max(...look.size) + 2 * look.over));
  const own = Math.min(scale * detail, most) * fineness;
  const part = { svg, key: `picture-${key}-${Math.round(own * 1000)}`, picture: { ...look, scale: own } };
  return isBackdrop(look) && own < most && !isRough ? { ...part, finest: partOf(one, Infinity) } : part;
}

/**
 * Neighbours share a texture. Where one ends depends on sizes alone, so that a picture drawn anew changes no texture but
 * its own.
 */
function sheetsOf(parts: readonly Part[]): Part[][] {
  // Alone on a texture, a backdrop is compressed five times as fast.
  const sheets = parts.filter(({ picture }) => isBackdrop(picture)).map((part) => [part]);
  let room = 0;
  for (const part of parts.filter(({ picture }) => !isBackdrop(picture))) {
    const { size, over, scale } = part.picture;
    const area = (size[0] + 2 * over) * (size[1] + 2 * over) * scale ** 2;
    if (area > room) {
      sheets.push([]);
      room = sheetArea * fineness ** 2;
    }
    room -= area;
    sheets.at(-1)!.push(part);
  }
  return sheets;
}

/** Textures with these pictures: the folders in which they lie, and what is where. */
export const texturesOf = (pictures: Drawings, scale: number): Promise<(Packed & { readonly folder: string })[]> =>
  Promise.all(
    sheetsOf(sketch(pictures).map((one) => partOf(one, scale))).map(async (parts) => {
      const name = hash(version, JSON.stringify([scale, effort, parts.map(({ key, picture }) => [key, picture])]));
      const folder = await kept(`texture-${name}`, async (folder) => {
        const task: Pack = { name, folder, scale, effort, pictures: await Promise.all(parts.map(drawOnce)) };
        await elsewhere(tools, 'pack', task);
      });
      return { ...(JSON.parse(readFileSync(`${folder}/packed.json`, 'utf8')) as Packed), folder };
    }),
  );

async function drawOnce({ svg, key, picture, finest }: Part): Promise<PackedPicture> {
  const folder = await kept(key, async (folder) => {
    const file = `${folder}/pixels`;
    if (finest) {
      const task: Shrink = { from: (await drawOnce(finest)).file, by: picture.scale / finest.picture.scale, file };
      return elsewhere(tools, 'shrink', task);
    }
    const task: Draw = { svg, scale: picture.scale, file };
    return naming(`The picture "${picture.name}" can't be drawn`, () => elsewhere(tools, 'draw', task));
  });
  return { ...picture, file: `${folder}/pixels` };
}

/** A picture file of its own. Gives its path. */
export async function stillOf(name: string, { pixels, zoom, draw }: Stills[string]): Promise<string> {
  const svg = picture(pixels[0] / zoom, pixels[1] / zoom, draw);
  const file = `still.${name.split('.').at(-1)}`;
  const folder = await kept(`still-${hash(version, svg, file)}`, (folder) =>
    elsewhere(tools, 'save', { svg, zoom, file: `${folder}/${file}` } satisfies Save),
  );
  return `${folder}/${file}`;
}
