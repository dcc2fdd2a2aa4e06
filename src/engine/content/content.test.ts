/*
 * Runs `Content` against an asset server that lives in memory, from the list of packages to the
 * pictures, texts and sounds that a scene shows. Each test alters the addresses in `server`,
 * starts a game through `started`, opens packages or scenes and looks at what can be found by
 * name. The fake `fetch` and `createImageBitmap` carry the text of an image file through to its
 * texture, so a test can tell which file a picture came from. `server` is built anew before each
 * test, and changes to it have to be made before the request that they are meant for.
 */
import { strToU8, zipSync } from 'fflate';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Disposable } from '../../runtime/signal.ts';
import { Game } from '../game/game.ts';
import type { SpriteNode } from '../nodes/sprite.ts';
import { webFiles } from '../platform/web-files.ts';
import { compileScene } from '../scenes/compile.ts';
import { SceneFile } from '../scenes/scene-file.ts';
import { container, holder, list, scene, sound, type SourceNode, sprite, text } from '../scenes/source.ts';
import { boxFont, bundle, pvr, HandWrittenScene, section } from '../scenes/testkit.ts';
import { writeAtlas } from './atlas.ts';
import { Content } from './content.ts';
import { unzip } from './zip.ts';

/**
 * It fills the whole texture, since the fake bitmaps are 40×40. Moving `at` by a single pixel
 * would put the frame outside.
 */
const coin = { texture: 'atlas', at: [0, 0, 40, 40], size: [40, 40] };
/**
 * The cast lets tests write frames that the types forbid, such as a size of "wide".
 */
const atlas = (frames: object) => ({ 'sprites.object': writeAtlas({ scale: 1, frames: frames as never }) });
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

/**
 * The fake `fetch` reads this variable at each call, so a test may change the object or put
 * another in its place, even after the start.
 */
let server: Record<string, string | Uint8Array>;
beforeEach(() => {
  const list = ['Common', 'Jar', 'Jar/Popup', 'Big', 'localization'].map((id) => ({ id, version: '1', locale: 'en', lazy: false }));
  server = {
    'tiny.assets.json': JSON.stringify({ static: list, games: ['game1', 'game2'].map((id) => ({ id, version: '7', locale: 'en' })) }),
    ...packed('Common', {
      ...atlas({ 'ui/coin': coin }),
      'styles.json': json({ title: { font: ['Wide'], size: 20, face: '#fff' } }),
    }),
    ...packed('Jar', atlas({ 'Jar/lid': coin })),
    ...packed('Jar/Popup', { 'scene@.object': compileScene(scene('Jar/Popup/scene@.object', sprite('Jar/lid'))) }, []),
  };
  // An address like "assets/720W/static/…" is looked up without its first two parts; one that
  // doesn't match, such as a web address, is looked up whole. The image of Common answers with the
  // number of its set, "720", which shows the resolution that was asked for. A missing or
  // undefined entry is a 404.
  vi.stubGlobal('fetch', async (address: string) => {
    const [, set, file = address] = /^assets\/(\d+)W\/(.*)/.exec(address) ?? [];
    const body = server[file];
    return new Response((body === 'Common' ? set : body) as string, { status: body === undefined ? 404 : 200 });
  });
  // The text of the file stays on the picture for `shownIn` and the matchers. "torn" stands for a
  // file that can't be decoded.
  vi.stubGlobal('createImageBitmap', async (file: Blob) => {
    const text = await file.text();
    if (text === 'torn') throw new Error('no picture');
    return { width: 40, height: 40, text };
  });
});
afterEach(() => void vi.unstubAllGlobals());

/**
 * The density has to be set before `start`, which chooses the set of textures by it. When this
 * returns, Common is open and the other packages are merely listed.
 */
async function started(density = 1) {
  const game = Object.assign(new Game(), { density });
  game.content = new Content(game);
  await game.content.start();
  return game;
}

test('a scene with a skeleton brings the code for it', async () => {
  const file = new HandWrittenScene();
  file.node('skeleton');
  Object.assign(server, packed('Jar/Popup', { 'scene@.object': file.bytes() }, []));
  const { content } = await started();
  expect(await content.scene('Jar/Popup/scene@.object')).toHaveProperty('tryGetAnimationState');
});

// The name "Jar/lid" begins with the id of a listed package, and that is how the scene knows to
// open Jar. Nobody else has opened it, so the picture can't be found before.
test('a scene comes with the pictures of all packages that it names', async () => {
  const game = await started();
  expect(game.content.picture('Jar/lid')).toBeUndefined();
  const root = await game.content.scene('Jar/Popup/scene@.object');
  expect((root as SpriteNode).shown).toBe(game.content.picture('Jar/lid'));
  expect(game.content.picture('Jar/lid')).toMatchObject({ size: [40, 40] });
});

// The path of the sound leads to the package Big in the same way, although no node shows anything
// from there. `sounds` lists packages that somebody holds, so this also proves that the tree keeps
// Big open.
test('a scene comes with the sounds that its states play', async () => {
  const [path, ring] = ['Jar/Popup/scene@.object', { name: 'Big/ring', type: 'sound', urls: {} }];
  const source = scene(path, container({ states: { opens: sound(ring.name) } }));
  const manifest = { 'static/Big/1/en/package-html5.json': JSON.stringify({ assets: [ring] }) };
  Object.assign(server, manifest, packed('Jar/Popup', { 'scene@.object': compileScene(source) }, []));
  const { content } = await started();
  await content.scene(path);
  expect(content.sounds).toEqual([ring.name]);
});

// The bundle's shared file has the font and the sheet, the scene has neither. Two figures that
// advance by 10 each make the text 20 wide, and the frame is as wide as its texture, 40.
test('the scenes of a package share its fonts of pictures and its sheets', async () => {
  const shared = new HandWrittenScene();
  const one = shared.add(section.glyphFrame, 0, 0, 8, 9, 0, 0, '1'.charCodeAt(0), 10);
  shared.add(section.glyphMap, shared.text('figures'), shared.text('atlas'), 20, shared.list(one));
  shared.add(section.textureSheet, shared.text('flames'), shared.list(shared.text('atlas')));
  const file = new HandWrittenScene();
  const price = file.node('text', { Id: 'price', FontName: 'figures', Text: '11' });
  file.node('container', {}, price, file.node('frames', { Id: 'fire', TextureSheetName: 'flames' }));
  Object.assign(server, packed('Jar', { 'sprites.object': shared.bytes(), 'scene@.object': file.bytes() }));
  const { content } = await started();
  const root = await content.scene('Jar/scene@.object');
  expect(['price', 'fire'].map((id) => root.find(id)!.width)).toEqual([20, 40]);
});

// Here the font lies in another package than the scene. Its name has to bring Jar before the nodes
// are made, or the text would have no figures to measure.
test('a scene finds fonts of pictures in the packages that it brings', async () => {
  const shared = new HandWrittenScene();
  const one = shared.add(section.glyphFrame, 0, 0, 8, 9, 0, 0, '1'.charCodeAt(0), 10);
  shared.add(section.glyphMap, shared.text('Jar/figures'), shared.text('atlas'), 20, shared.list(one));
  const file = new HandWrittenScene();
  file.node('text', { FontName: 'Jar/figures', Text: '11' });
  Object.assign(server, packed('Jar', { 'sprites.object': shared.bytes() }), packed('Jar/Popup', { 'scene@.object': file.bytes() }, []));
  const { content } = await started();
  expect((await content.scene('Jar/Popup/scene@.object')).width).toBe(20);
});

// A `Picture` that somebody holds stays the same object and gets another texture, so `shown` is
// fetched once and not looked up again.
test('when the window grows, pictures are exchanged where they are for finer ones', async () => {
  const game = await started(480 / 720);
  const shown = game.content.picture('ui/coin')!;
  expect(shown.texture.source).toMatchObject({ text: '480' });
  // The density comes first: the handler of `resized` compares the fitting set with the present
  // one at once, and would find nothing to do.
  game.density = 2;
  game.resized.emit();
  // Nobody can await the handler's work, so the test asks until the finer texture is there.
  await expect.poll(() => shown.texture.source).toMatchObject({ text: '1440' });
});

// Each case breaks one file of Jar, and the message has to name the file or the sprite. The frame
// at 20 with a width of 40 ends at 60, beyond the 40 pixels of the texture. The size "wide" ends
// up as NaN in the file.
test.each([
  {
    broken: { 'static/Jar/1/en/package-html5.json': '{"assets": [' },
    says: "assets/720W/static/Jar/1/en/package-html5.json can't be read",
  },
  { broken: { 'static/Jar/1/en/package-html5.json': '[1, 2]' }, says: "package-html5.json can't be read: This is no manifest" },
  {
    broken: packed('Jar', atlas({ lid: { ...coin, at: [20, 0, 40, 40] } })),
    says: 'sprite "lid": Its frame 40×40 at 20, 0 lies outside its texture',
  },
  { broken: packed('Jar', atlas({ lid: { ...coin, size: ['wide', 40] } })), says: 'sprites.object: frameUnits 0: It has NaN' },
  { broken: { 'static/Jar/1/en/package.wbip': undefined }, says: 'package.wbip could not be loaded: 404' },
  { broken: { 'static/Jar/1/en/package.wbip': 'no zip' }, says: "assets/720W/static/Jar/1/en/package.wbip can't be read" },
  {
    broken: packed('Jar', atlas({ lid: { ...coin, texture: 'gone' } })),
    says: '"lid" lies in a texture "gone"',
  },
])('a broken package says what is wrong: $says', async ({ broken, says }) => {
  const game = await started();
  // A copy, because the next line changes the object itself.
  const good = { ...server };
  Object.assign(server, broken);
  // A failed `open` takes its holder back and forgets the failed promise. Without that, the second
  // try below would get the same error again.
  await expect(game.content.open('Jar')).rejects.toThrow(says);
  server = good;
  await game.content.open('Jar'); // the next try gets it
  expect(game.content.picture('Jar/lid')).toBeDefined();
});

/**
 * Replaces the manifest alone; the bundle and the image of Jar stay as `beforeEach` has made them.
 */
const jar = (manifest: object) => ({ 'static/Jar/1/en/package-html5.json': JSON.stringify(manifest) });
/**
 * The manifests below have to keep this entry: a sprite whose texture the manifest lacks makes the
 * whole package fail.
 */
const lid = { name: 'atlas', type: 'image', url: 'atlas.png' };
// These faults cost the package no more than the asset concerned. Without its image the sprite is
// left out, so `shows` is false; in the other cases the image arrives and the sprite is there.
test.each([
  { why: 'its image is missing on the server', changes: { 'static/Jar/1/en/atlas.png': undefined }, shows: false },
  { why: 'its image is broken', changes: { 'static/Jar/1/en/atlas.png': 'torn' }, shows: false },
  { why: 'its font is missing on the server', changes: jar({ assets: [lid, { name: 'x', type: 'font', urls: { ttf: 'x.ttf' } }] }) },
  {
    why: 'it has a kind of asset that is newer than the game',
    changes: jar({ assets: [lid, { name: 'x', type: 'hologram', url: 'x.h' }] }),
  },
  { why: 'one of its assets has no file', changes: jar({ assets: [lid, { name: 'x', type: 'sound' }, null] }) },
  { why: 'fields are null', changes: jar({ assets: [{ ...lid, sizes: null }], subPacks: null, sizeInfo: null, packName: null }) },
])('a package opens although $why', async ({ changes, shows = true }) => {
  Object.assign(server, changes);
  const { content } = await started();
  await content.open('Jar');
  expect(content.picture('Jar/lid') !== undefined).toBe(shows);
});

// The bundle would answer with 404, so opening succeeds just because it isn't asked for.
test('music is found as a sound, and no bundle is needed where its size is 0', async () => {
  const assets = [{ name: 'theme.ogg', type: 'music', urls: { 'audio/ogg': 'theme.ogg' } }];
  Object.assign(server, jar({ assets, sizeInfo: {} }), { 'static/Jar/1/en/package.wbip': undefined });
  const { content } = await started();
  await content.open('Jar');
  expect(content.asset('sound', 'theme.ogg').urls).toEqual({ 'audio/ogg': 'theme.ogg' });
});

// Builds `Content` by hand, since `started` would throw before there was anything to try again
// with. The second call of `start` has to run anew and not hand back the first failure.
test('a start that has failed says why, and can be tried again', async () => {
  const content = new Content(new Game());
  const good = { ...server };
  server['tiny.assets.json'] = '<html>';
  await expect(content.start()).rejects.toThrow("tiny.assets.json can't be read");
  server = good;
  await content.start();
  expect(content.picture('ui/coin')).toBeDefined();
});

// Jar counts 500 for its image and 1 for its bundle, Jar/Popup has a bundle of 1 and no image:
// 502. The second "Jar" adds nothing.
test('the size of a download counts every package once', async () => {
  const { content } = await started();
  expect(await content.getAssetsSize('Jar', 'Jar/Popup', 'Jar')).toBe(502);
});

// The style "title" asks for the font "Wide", which lies in Big and is missing at first. The text
// is shown alone and in a list, where the row below has to move down as well.
test('a text is broken into lines again when its font comes', async () => {
  server['static/Big/1/en/package-html5.json'] = JSON.stringify({ assets: [{ name: 'Wide', type: 'font', urls: { ttf: 'wide.ttf' } }] });
  server['static/Big/1/en/wide.ttf'] = boxFont();
  const game = await started();
  const wrapped = text('aa aa', 'title', { size: [60, 'own'], wrap: true });
  // The node has to be on the screen: when a font comes, the texts found there are the ones
  // measured again.
  const show = (root: SourceNode) => {
    const node = new SceneFile(compileScene(scene('words', root)), 'words').create(game);
    game.screen.add(node);
    return node;
  };
  const [node, rows] = [show(wrapped), show(list('rows', { size: [60, 200] }, wrapped, holder('below', { size: [60, 10] })))];
  game.frame(16);
  game.frame(16);
  const places = () => [node.height, rows.find('below')!.bounds().y - rows.bounds().y];
  // One line is 24 high. With the wide letters the text no longer fits into 60 and takes two
  // lines, 48.
  const before = places();
  await game.content.open('Big');
  // Read before the next frame: the text has its new height as soon as `open` returns.
  const after = node.height;
  game.frame(16);
  expect([before, after, places()]).toEqual([[24, 24], 48, [48, 48]]);
});

const image = (name: string, url: string) => ({ name, type: 'image', url });
/** A machine with a sound and an image, named as those of all machines are. */
function machine(id: string) {
  const assets = [{ name: 'click.ogg', type: 'sound', urls: {} }, image('back.png', 'back.png')];
  // The image file holds the id of its machine, so `shownIn` tells whose "back.png" was found.
  Object.assign(server, { [`games/${id}/7/en/package-html5.json`]: JSON.stringify({ assets }), [`games/${id}/7/en/back.png`]: id });
}
const shownIn = (picture: { texture: { source: object } } | undefined) => picture && Reflect.get(picture.texture.source, 'text');

// Seen from a package, its own things come first; seen from nowhere, the package opened last wins.
// After `dispose` game2 is still in memory and answers for itself, but a name without a folder no
// longer reaches it from outside, so the third view falls back to game1.
test('names belong to their package, and one that nobody holds has no say', async () => {
  ['game1', 'game2'].forEach(machine);
  const { content } = await started();
  await content.open('game1');
  const second = await content.open('game2');
  const seen = () => [content.in('game1'), content.in('game2'), content].map((names) => shownIn(names.picture('back.png')));
  const both = seen();
  second.dispose();
  expect([both, seen()]).toEqual([
    ['game1', 'game2', 'game2'],
    ['game1', 'game2', 'game1'],
  ]);
  expect(content.in('game2').asset('sound', 'click.ogg').folder).toBe('assets/720W/games/game2/7/en');
});

// `drop` does nothing while a package is held, so the handle goes first. The second round shows
// that the same package can be filled again after it was emptied.
test('a package that goes takes its scenes along, and brings them when it is opened again', async () => {
  const { content } = await started();
  const seen: boolean[] = [];
  for (let visit = 0; visit < 2; visit++) {
    const popup = await content.open('Jar/Popup');
    seen.push(content.hasScene('Jar/Popup/scene@.object'));
    popup.dispose();
    content.drop('Jar/Popup');
    seen.push(content.hasScene('Jar/Popup/scene@.object'));
  }
  expect(seen).toEqual([true, false, true, false]);
});

// `lid` plays the part of a node that outlives its package. After the second `open` it has to be
// the very object that the name finds, with a new texture in it.
test('a package that goes keeps no pictures, and brings them back to who still holds them', async () => {
  const { content } = await started();
  const jar = await content.open('Jar');
  const lid = content.picture('Jar/lid')!;
  const before = lid.texture;
  jar.dispose();
  content.drop('Jar');
  expect(content.picture('Jar/lid')).toBeUndefined();
  await content.open('Jar');
  expect([content.picture('Jar/lid') === lid, lid.texture === before]).toEqual([true, false]);
});

// `drop` frees the pictures but keeps the manifest and the bundle for next time; `remove` gives
// those up too. So the three visits ask for three files, one file, and three again.
test('a package that comes again brings only its pictures, unless it has left the device', async () => {
  machine('game1');
  const { content } = await started();
  // Set up after the start, so that the requests for the list and Common don't count.
  const asked = vi.spyOn(globalThis, 'fetch');
  const visit = async () => {
    // Also wipes whatever `remove` may have asked for between two visits.
    asked.mockClear();
    (await content.open('game1')).dispose();
    content.drop('game1');
    return asked.mock.calls.map(([address]) => String(address).split('/').at(-1));
  };
  const visits = [await visit(), await visit()];
  await content.remove('game1');
  visits.push(await visit());
  const all = ['package-html5.json', 'package.wbip', 'back.png'];
  expect(visits).toEqual([all, ['back.png'], all]);
});

// Both machines call their font "Neuron.ttf". At size 20 an advance of 500 makes the letter 10
// wide and one of 1000 makes it 20, so a mix-up of the two would show in the widths.
test('a text is written in the font of its own package', async () => {
  const file = new HandWrittenScene();
  file.node('text', { FontName: 'Neuron.ttf', FontSize: 20, Text: 'a' });
  const packages = { game1: 500, game2: 1000 };
  for (const [id, advance] of Object.entries(packages))
    Object.assign(server, {
      [`games/${id}/7/en/package-html5.json`]: JSON.stringify({
        assets: [{ name: 'Neuron.ttf', type: 'font', urls: { ttf: 'neuron.ttf' } }],
      }),
      [`games/${id}/7/en/neuron.ttf`]: boxFont(advance),
      [`games/${id}/7/en/package.wbip`]: bundle({ 'text.object': file.bytes() }),
    });
  const { content } = await started();
  const texts = await Promise.all(Object.keys(packages).map((id) => content.scene(`${id}/text.object`)));
  expect(texts.map(({ width }) => width)).toEqual([10, 20]);
});

// The package "localization" has no folder of its own name, hence "static/1/en". "../back.png" is
// resolved from there to "static/1/back.png", and the entry before it points to a file that
// doesn't exist. In the PVR texture each 4 bits become a byte by multiplying with 17: the last
// digit of 0x0f08 is 8, which gives 136.
test('a manifest that only lists assets has its bundle, the later of two images, PVR textures, and lazy parts on demand', async () => {
  const assets = [image('back', 'missing.png'), image('back', '../back.png'), { name: 'dot', type: 'pvr', url: 'dot.pvr' }];
  Object.assign(server, {
    'static/1/en/package-html5.json': JSON.stringify({
      assets,
      subPacks: [{ packName: 'extra', lazy: true, assets: [image('late', 'late.png')] }],
    }),
    'static/1/en/package.wbip': bundle({ 'scene.object': compileScene(scene('scene.object', sprite('back'))) }),
    'static/1/back.png': 'later',
    'static/1/en/dot.pvr': pvr(2, [0xf00f, 0x0f08]),
    'static/1/en/late.png': 'lazy',
  });
  const { content } = await started();
  const { shown } = (await content.scene('localization/scene.object')) as SpriteNode;
  // The lazy part doesn't come with the package, so its image is unknown until `openSubPack`.
  const before = content.picture('late');
  await content.openSubPack('localization', 'extra');
  expect([shownIn(shown), shown!.size, before, shownIn(content.picture('late'))]).toEqual(['later', [40, 40], undefined, 'lazy']);
  expect(content.picture('dot')!.texture.source).toMatchObject({ data: Uint8Array.of(255, 0, 0, 255, 0, 255, 0, 136) });
});

// An address that isn't in the list counts as a package up to its last slash. Its scene still
// finds the pictures of Common.
test('a folder on the web is a package too', async () => {
  server['https://cdn.test/offer/package-html5.json'] = '{}';
  server['https://cdn.test/offer/package.wbip'] = bundle({
    'popup.object': compileScene(scene('popup.object', sprite('ui/coin', { id: 'coin' }))),
  });
  const { content } = await started();
  expect((await content.scene('https://cdn.test/offer/popup.object')).id).toBe('coin');
});

// Flips one bit at every position in turn. Some bytes of a zip don't matter to the reader, so a
// changed file may pass, but then its contents have to be exactly right.
test('a bundle with any byte changed is refused, or still gives exactly its files', () => {
  const files = { 'a.object': strToU8('first file'), 'b.object': strToU8('second file') };
  // Level 0 stores the files uncompressed, so their text lies in the zip as it is.
  const whole = zipSync(files, { level: 0 });
  const accepted = [...whole.keys()].flatMap((at) => {
    try {
      return [Object.fromEntries(unzip(whole.with(at, whole[at]! ^ 2)))];
    } catch {
      return [];
    }
  });
  expect(accepted).toEqual(accepted.map(() => files));
  // The header of a zip entry takes 30 bytes and the name 8, so byte 40 is the third letter of
  // "first file".
  expect(() => unzip(whole.with(40, 0))).toThrow(`"a.object" in it doesn't match its checksum`);
});

// The page answers with nothing, then a broken zip, then a good one. Without retries the first
// answer decides and the image comes from the server; with two retries the third is reached. The
// setting is a string, as a page may give it.
test.each([
  { retries: undefined, asks: 1, gets: 'Jar' },
  { retries: '2', asks: 3, gets: 'from the zip' },
])('with $retries retries the page is asked $asks times for its zip', async ({ retries, asks, gets }) => {
  const answers = [null, strToU8('torn'), zipSync({ 'Jar/atlas.png': strToU8('from the zip') })];
  vi.spyOn(console, 'warn').mockReturnValue();
  vi.stubGlobal('client_config', { download_retry_count: retries });
  vi.stubGlobal('loadStatics', (done: (zip: unknown) => void) => done(answers.shift()));
  const { content } = await started();
  await content.open('Jar');
  // Each request takes one answer off the list, so what is gone from the three is the number of
  // requests.
  expect([3 - answers.length, shownIn(content.picture('Jar/lid'))]).toEqual([asks, gets]);
});

test('a page that never hands over its zip holds up the start for half a minute only', async () => {
  // Just these two are faked; promises and the fake `fetch` go on running as usual.
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  try {
    // Cleared first, because a spy from an earlier test may still sit on the console with its
    // calls.
    const warn = vi.spyOn(console, 'warn').mockClear().mockReturnValue();
    vi.stubGlobal('loadStatics', () => {});
    // Not awaited here: the start can't finish until the clock below has moved.
    const starting = started();
    await vi.advanceTimersByTimeAsync(30_000);
    const { content } = await starting;
    expect([shownIn(content.picture('ui/coin')), warn.mock.calls.length]).toEqual(['720', 1]);
  } finally {
    vi.useRealTimers();
  }
});

// The map outlives each `Content`, as a device's storage outlives a page. Pictures under "static"
// are given no cache, so the image of Common doesn't appear among the keys.
test('the images of machines are kept on the device, and a torn one is downloaded again', async () => {
  machine('game1');
  const kept = new Map<string, Blob>();
  const imageCache = (name: string) => ({
    get: async (key: string) => kept.get(`${name} ${key}`),
    put: (key: string, file: Blob) => void kept.set(`${name} ${key}`, file),
    drop: async (tag: string) => [...kept.keys()].filter((key) => key.includes(`/${tag}/`)).forEach((key) => kept.delete(key)),
    clear: async () => kept.clear(),
  });
  let content: Content;
  let held: Disposable;
  const visit = async () => {
    content = new Content(new Game(), { ...webFiles, imageCache });
    await content.start();
    held = await content.open('game1');
    return shownIn(content.picture('back.png'));
  };
  // The name of the cache with the set, then version, package and file. `drop` above finds a
  // package by the middle part.
  const key = 'dod_imageCache_720 7/game1/back.png';
  await visit();
  expect([...kept.keys()]).toEqual([key]);
  // The second visit has to show the old text all the same, since it takes the kept file. After
  // the kept one is torn, the third visit gets this one.
  server['games/game1/7/en/back.png'] = 'again';
  const second = await visit();
  kept.set(key, new Blob(['torn']));
  expect([second, await visit()]).toEqual(['game1', 'again']);
  // `remove` leaves a package alone while somebody holds it.
  held!.dispose();
  await content!.remove('game1');
  expect(kept.size).toBe(0);
  // Fills the cache once more, so that `clear` has something to empty. Unlike `remove`, it doesn't
  // ask whether the package is held.
  await visit();
  await content!.clear();
  expect(kept.size).toBe(0);
});

// The package is removed without having been opened, so the files have to be found from the
// manifest: every form of the image and of the film's first frame, the manifest itself and the
// bundle.
test('a package that leaves a phone takes all its files along, in whatever forms they are there', async () => {
  const assets = [
    { name: 'back', type: 'image', url: 'back.png', webp: 'back.webp', compressed: { 'image/astc': 'back.astc' } },
    {
      name: 'film',
      type: 'video',
      urls: { 'video/mp4': 'film.mp4' },
      firstFrame: 'film.jpg',
      firstFrames: { 'video/mp4': { 'image/webp': 'film.webp' } },
    },
  ];
  server['games/game1/7/en/package-html5.json'] = JSON.stringify({ assets });
  const left: string[] = [];
  const content = new Content(new Game(), { ...webFiles, forget: (address) => void left.push(address.split('/').at(-1)!) });
  await content.start();
  await content.remove('game1');
  expect(left.sort().join(' ')).toBe('back.astc back.png back.webp film.jpg film.mp4 film.webp package-html5.json package.wbip');
});
