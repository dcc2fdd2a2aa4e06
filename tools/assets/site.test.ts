/*
 * Runs an asset site on small art files and asks it for lists, manifests and sounds by path, as a
 * page would. `siteOf` writes its files at once, but the site reads them only at the first
 * request, so each site must be asked before another call overwrites the same paths. The tests
 * share one temporary folder and therefore use different package folders.
 */
import { mkdirSync, mkdtempSync, readFileSync, rmSync, writeFileSync } from 'node:fs';
import { dirname } from 'node:path';
import { join } from 'node:path/posix';
import { strFromU8 } from 'fflate';
import { afterAll, expect, test } from 'vitest';
import type { Manifest, PackageList, SoundEntry } from '../../src/engine/content/package.ts';
import { readCatalogue } from './catalogue.ts';
import { AssetSite, freeCores } from './site.ts';

mkdirSync('.cache', { recursive: true });
/**
 * Must lie two folders deep in the project, so that `../../../` in `<root>/tea/art.ts` leads to
 * the project's own `assets`.
 */
const root = mkdtempSync('.cache/site-');
afterAll(async () => {
  await freeCores();
  rmSync(root, { recursive: true });
});

function siteOf(files: Readonly<Record<string, string>>) {
  for (const [file, text] of Object.entries(files)) {
    mkdirSync(dirname(`${root}/${file}`), { recursive: true });
    writeFileSync(`${root}/${file}`, text);
  }
  const site = new AssetSite(() => readCatalogue(Object.keys(files).map((file) => `${root}/${file}`)));
  // Only for what the site gives as bytes, such as manifests and lists; sounds come as a path on
  // disk.
  const json = async <T>(path: string): Promise<T> => JSON.parse(strFromU8((await site.file(path)) as Uint8Array));
  return { site, json };
}
const artFile = (id: string, content: string) => `
import { art, drawing, icon } from '../../../assets/package.ts';
import { bell } from '../../../assets/sounds/instruments.ts';
import { effect } from '../../../assets/sounds/track.ts';
export default art('${id}', ${content});`;

test("a feature's picture and sound come in its own package, whatever is broken beside it", async () => {
  const { site, json } = siteOf({
    'tea/art.ts': artFile(
      'Tea',
      `{ pictures: { pot: icon('teapot', 32) }, sounds: { ring: effect(1, -22, (into) => bell(into, { note: 80 })) } }`,
    ),
    'torn/art.ts': artFile('Torn', `{ pictures: { half: drawing(8, 8, () => '<g>') } }`),
    'twin/art.ts': artFile('Tea', '{}'),
    'unread/art.ts': `throw new Error('Oops');`,
  });
  // Any version would do here: the site drops the type in front and the last three parts, which
  // leaves the id `Torn`.
  await expect(site.file('720W/remote/Torn/1/en/package.wbip')).rejects.toThrow(`"Torn" can't be built: The picture "Torn/half"`);
  expect((await site.catalogue).problems.map(({ message }) => message.replaceAll(`${root}/`, ''))).toEqual([
    "unread/art.ts can't be read: Oops",
    'The package "Tea" is declared twice: in tea/art.ts and in twin/art.ts.',
  ]);

  const folder = '720W/remote/Tea/1/en';
  const { assets = [] } = await json<Manifest>(`${folder}/package-html5.json`);
  // Addresses are relative to the manifest. A sound's begins with five `../`, four and one for the
  // id `Tea`, which leads out of `720W/remote/Tea/1/en` to `sounds/`.
  const files = assets.map((asset) => join(folder, 'url' in asset ? asset.url : Object.values(asset.urls)[0]!));
  const heads = await Promise.all(files.map(async (file) => readFileSync((await site.file(file)) as string, 'latin1').slice(0, 4)));
  expect([assets.at(-1)?.name, heads]).toEqual(['Tea/ring', ['RIFF', 'OggS']]);
});

test('a version changes with what the package imports and with nothing else, and the list draws nothing', async () => {
  const versions = async (width: number) => {
    const { json } = siteOf({
      'a/size.ts': `export const width = ${width};`,
      'a/art.ts': `import { width } from './size.ts';${artFile('A', `{ pictures: { a: drawing(width, 8, () => process.exit()) } }`)}`,
      'b/art.ts': artFile('B', '{}'),
    });
    return (await json<PackageList>('720W/tiny.assets.json')).remote!.map(({ version }) => version);
  };
  // One after the other, since both write the same `a/size.ts`.
  const [before, after] = [await versions(8), await versions(9)];
  expect(after.map((version, i) => version === before[i])).toEqual([false, true]);
});

test('a sound that cannot be made says why, although another process has tried it', async () => {
  // The manifest needs only the track's data, so the length of -1 fails no sooner than the sound
  // is asked for. With `ROUGH_ASSETS` set, a beep would take its place and nothing would fail.
  const { site, json } = siteOf({ 'mute/art.ts': artFile('Mute', `{ sounds: { ring: effect(-1, -22, () => {}) } }`) });
  const folder = '720W/remote/Mute/1/en';
  const [ring] = (await json<Manifest>(`${folder}/package-html5.json`)).assets as [SoundEntry];
  await expect(site.file(join(folder, ring.urls['audio/ogg']!))).rejects.toThrow('"Mute/ring" can\'t be used: Invalid typed array length');
});
