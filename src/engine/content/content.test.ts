import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { Game } from '../game/game.ts';
import type { SpriteNode } from '../nodes/sprite.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { scene, sprite, text } from '../scenes/source.ts';
import { writeFont } from '../text/font-file.ts';
import { Content } from './content.ts';

const coin = { texture: 'atlas', at: [0, 0, 40, 40], size: [40, 40] };
/** What lies on the asset server, by address. A package has two files; `{set}` is the set of textures. */
const packed = (id: string, files: object, images = ['atlas']) => ({
  [`static/${id}/1/en/package-html5.json`]: JSON.stringify({
    assets: images.map((name) => ({ name, type: 'image', url: `${name}.png`, size: 500 })),
    sizeInfo: { sizeWBip: 1 },
  }),
  [`static/${id}/1/en/package.wbip`]: zipSync(files as Record<string, Uint8Array>),
  [`static/${id}/1/en/atlas.png`]: id,
});
const json = (value: unknown) => strToU8(JSON.stringify(value));

let server: Record<string, string | Uint8Array>;
beforeEach(() => {
  const list = ['Common', 'Jar', 'Jar/Popup', 'Big'].map((id) => ({ id, version: '1', locale: 'en', lazy: false }));
  server = {
    'tiny.assets.json': JSON.stringify({ static: list }),
    ...packed('Common', {
      'frames.json': json({ scale: 1, frames: { 'ui/coin': coin } }),
      'styles.json': json({ title: { font: ['Wide'], size: 20, face: '#fff' } }),
    }),
    ...packed('Jar', { 'frames.json': json({ scale: 1, frames: { 'Jar/lid': coin } }) }),
    ...packed('Jar/Popup', { 'scene@.object': compileScene(scene('Jar/Popup/scene@.object', sprite('Jar/lid'))) }, []),
  };
  vi.stubGlobal('fetch', async (address: string) => {
    const [, set, file = ''] = /^assets\/(\d+)W\/(.*)/.exec(address) ?? [];
    const body = server[file];
    return new Response((body === 'Common' ? set : body) as string, { status: body === undefined ? 404 : 200 });
  });
  vi.stubGlobal('createImageBitmap', async (file: Blob) => {
    const text = await file.text();
    if (text === 'torn') throw new Error('no picture');
    return { width: 40, height: 40, text };
  });
});
afterEach(() => void vi.unstubAllGlobals());

async function started(density = 1) {
  const game = Object.assign(new Game(), { density });
  game.content = new Content(game);
  await game.content.start();
  return game;
}

test('a scene comes with the pictures of all packages that it names', async () => {
  const game = await started();
  expect(game.content.picture('Jar/lid')).toBeUndefined();
  const root = await game.content.scene('Jar/Popup/scene@.object');
  expect((root as SpriteNode).shown).toBe(game.content.picture('Jar/lid'));
  expect(game.content.picture('Jar/lid')).toMatchObject({ size: [40, 40] });
});

test('when the window grows, pictures are exchanged where they are for finer ones', async () => {
  const game = await started(480 / 720);
  const shown = game.content.picture('ui/coin')!;
  expect(shown.texture.source).toMatchObject({ text: '480' });
  game.density = 2;
  game.resized.emit();
  await vi.waitFor(() => expect(shown.texture.source).toMatchObject({ text: '1440' }));
});

test.each([
  { broken: { 'static/Jar/1/en/atlas.png': undefined }, says: 'assets/720W/static/Jar/1/en/atlas.png could not be loaded: 404' },
  {
    broken: { 'static/Jar/1/en/package-html5.json': '{"assets": [' },
    says: "assets/720W/static/Jar/1/en/package-html5.json can't be read",
  },
  { broken: { 'static/Jar/1/en/package-html5.json': '[1, 2]' }, says: "package-html5.json can't be read: This is no manifest" },
  { broken: { 'static/Jar/1/en/package-html5.json': '{"assets": [{"name": "atlas"}]}' }, says: 'Asset 0 has no name or no file' },
  { broken: { 'static/Jar/1/en/atlas.png': 'torn' }, says: "assets/720W/static/Jar/1/en/atlas.png can't be read: no picture" },
  {
    broken: packed('Jar', { 'frames.json': json({ scale: 1, frames: { lid: { ...coin, at: [20, 0, 40, 40] } } }) }),
    says: '"lid" has no size, or no place in its texture',
  },
  { broken: { 'static/Jar/1/en/package.wbip': 'no zip' }, says: "assets/720W/static/Jar/1/en/package.wbip can't be read" },
  {
    broken: packed('Jar', { 'frames.json': json({ scale: 1, frames: { lid: { ...coin, texture: 'gone' } } }) }),
    says: '"lid" lies in a texture "gone"',
  },
])('a broken package says what is wrong: $says', async ({ broken, says }) => {
  const game = await started();
  const good = { ...server };
  Object.assign(server, broken);
  await expect(game.content.open('Jar')).rejects.toThrow(says);
  server = good;
  await game.content.open('Jar'); // the next try gets it
  expect(game.content.picture('Jar/lid')).toBeDefined();
});

test('a start that has failed says why, and can be tried again', async () => {
  const content = new Content(new Game());
  const good = { ...server };
  server['tiny.assets.json'] = '<html>';
  await expect(content.start()).rejects.toThrow("tiny.assets.json can't be read");
  server = good;
  await content.start();
  expect(content.picture('ui/coin')).toBeDefined();
});

test('the size of a download counts every package once', async () => {
  const { content } = await started();
  expect(await content.getAssetsSize('Jar', 'Jar/Popup', 'Jar')).toBe(502);
});

test('a text is broken into lines again when its font comes', async () => {
  const letters = new Map([...'a 8'].map((letter) => [letter.charCodeAt(0), { advance: 100, path: [] }]));
  server['static/Big/1/en/package-html5.json'] = JSON.stringify({ assets: [{ name: 'Wide', type: 'font', url: 'wide.font' }] });
  server['static/Big/1/en/wide.font'] = writeFont({ size: 100, capitals: 70, letters, kerning: new Map() });
  const game = await started();
  const node = new SceneFile(compileScene(scene('words', text('aa aa', 'title', { size: [60, 'own'], wrap: true }))), 'words').create(game);
  game.screen.add(node);
  game.frame(16);
  const before = node.height;
  await game.content.open('Big');
  expect([before, node.height]).toEqual([24, 48]);
});
