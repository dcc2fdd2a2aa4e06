/*
 * Builds a whole package by hand, serves it to a real browser in place of a server, and judges the
 * result by the colours on the screen. The scene bytes go into a bundle beside a manifest, an
 * atlas, a picture and a font. The page loads the scene by its address, and a click must then
 * change the sprite and nothing else.
 */
import sharp from 'sharp';
import { expect } from 'vitest';
import { test } from '../../../tools/browser-test.ts';
import type { Game } from '../game/game.ts';
import { boxFont, bundle, HandWrittenScene, pvr, section } from '../scenes/testkit.ts';

declare const game: Game;

// As large as the scene's black fill, so that positions in the scene are also pixels of the
// screenshot.
test.override({ isDrawn: true, device: { viewport: { width: 1280, height: 720 } } });

/** A button with a sprite of the file's own atlas, an image by its name, and a text. A click turns the sprite to its next frame. */
function sceneBytes(): Uint8Array {
  const file = new HandWrittenScene();
  // Two frames of 3 by 1 pixels, side by side in the atlas: the one at x = 0 is red, the one at x
  // = 3 green.
  const frames = [0, 3].map((x) => file.add(section.spriteFrame, 0, 0, x, 0, 3, 1, 3, 1, 0, 0, 0, 0));
  file.add(section.sprite, file.text('lamp'), file.text('atlas.rgba4444.png'), file.list(...frames));
  const size = ['SIZE', 100, 100] as const;
  const lamp = file.node('sprite', { SpriteName: 'lamp', Size: size });
  const button = file.node('button', { TouchArea: ['RECTANGLE', 0, 0, 100, 100] }, lamp);
  const image = file.node('sprite', { SpriteName: 'sky.png', Size: size, PositionX: 100 });
  const text = file.node('text', {
    FontName: 'Box.ttf',
    FontSize: 80,
    Text: 'a',
    Size: size,
    PositionX: 200,
    Color: ['COLORF', 1, 1, 0, 1],
  });
  const root = file.node(
    'container',
    {},
    file.node('fill', { Size: ['SIZE', 1280, 720], Color: ['COLOR', 0xff_00_00_00 | 0] }),
    button,
    image,
    text,
  );

  // The click goes from the button's signal, heard in 'off', through the rule to the transition
  // into 'on', which on entering sets the lamp's frame to 1, the second one.
  const [off, on] = [file.state(root, 'off', { first: true }), file.state(root, 'on', { enter: [file.set(lamp, 'Frame', ['INT', 1])] })];
  const rule = file.add(section.rule, 2, file.list(), file.list(), file.list());
  file.add(section.signal, button, file.text('Clicked'), file.list(), file.list(off), file.list(rule));
  file.add(section.transition, off, on, rule);
  return file.bytes(true);
}

test('a manifest, bundle, scene and font that no tool of the game has written load and show', async ({ page }) => {
  const assets = [
    { name: 'atlas.rgba4444.png', type: 'pvr', url: 'atlas.pvr' },
    { name: 'sky.png', type: 'image', url: 'sky.png' },
    { name: 'Box.ttf', type: 'font', urls: { ttf: 'box.ttf', svg: 'box.svg', eot: 'box.eot' } },
  ];
  const files: Record<string, Uint8Array> = {
    'package-html5.json': Buffer.from(JSON.stringify({ assets })),
    'package.wbip': bundle({ 'lamp.object': sceneBytes() }),
    'atlas.pvr': pvr(6, [0xf00f, 0xf00f, 0xf00f, 0x0f0f, 0x0f0f, 0x0f0f]),
    'sky.png': await sharp({ create: { width: 2, height: 2, channels: 3, background: '#00f' } })
      .png()
      .toBuffer(),
    'box.ttf': boxFont(),
  };
  // Files are found by the last part of the address. The svg and eot fonts of the manifest have no
  // entry, so asking for them would fail here.
  await page.route('/foreign/*', (route) => route.fulfill({ body: Buffer.from(files[route.request().url().split('/').at(-1)!]!) }));
  await page.goto('/?screen=words');
  await page.waitForFunction(() => 'game' in globalThis);
  await page.evaluate(async () => game.screen.add(await game.content.scene('/foreign/lamp.object')));

  const colours = async () => {
    const pixels = await sharp(await page.screenshot({ clip: { x: 0, y: 50, width: 400, height: 1 } }))
      .removeAlpha()
      .raw()
      .toBuffer();
    // Three bytes a pixel without alpha. The first three points are the middles of lamp, image and
    // text; 350 lies beyond them and shows the fill.
    return [50, 150, 250, 350].map((x) => pixels.subarray(3 * x, 3 * x + 3).toString('hex'));
  };
  // Polled, since the picture may be drawn some frames later.
  await expect.poll(colours).toEqual(['ff0000', '0000ff', 'ffff00', '000000']);
  await page.mouse.click(50, 50);
  await expect.poll(colours).toEqual(['00ff00', '0000ff', 'ffff00', '000000']);
});
