import type { Page, Worker } from 'playwright-core';
import type { Workers } from './workers.ts';

async function prepare(page: Page, workers: Workers | undefined, script: string): Promise<void> {
  workers?.prepare(script);
  await page.addInitScript(script);
}

/** Call it before the game opens. What it gives tells how many textures the graphics card holds. On a phone it needs the workers. */
export async function countTextures(page: Page, workers?: Workers): Promise<(game?: Page | Worker) => Promise<number>> {
  await prepare(
    page,
    workers,
    `{
    // A phone deletes whatever global it can.
    Object.defineProperty(globalThis, 'textures', { value: new Set() });
    const card = WebGL2RenderingContext.prototype;
    const { createTexture, deleteTexture } = card;
    card.createTexture = function () {
      const texture = createTexture.call(this);
      textures.add(texture);
      return texture;
    };
    card.deleteTexture = function (texture) {
      textures.delete(texture);
      deleteTexture.call(this, texture);
    };
    addEventListener('webglcontextlost', () => textures.clear(), true);
  }`,
  );
  return (game = page) => (game as Page).evaluate<number>('textures.size');
}

/** Call it before the game opens. What it gives tells the bytes of the pictures that the graphics card holds. */
export async function measureTextures(page: Page): Promise<() => Promise<number>> {
  await page.addInitScript(`{
    globalThis.textureBytes = new Map();
    const card = WebGL2RenderingContext.prototype;
    const { texImage2D, deleteTexture } = card;
    card.texImage2D = function (...args) {
      const [width, height] = args.length === 6 ? [args[5].width, args[5].height] : args.slice(3);
      textureBytes.set(this.getParameter(this.TEXTURE_BINDING_2D), 4 * width * height);
      texImage2D.apply(this, args);
    };
    card.deleteTexture = function (texture) {
      textureBytes.delete(texture);
      deleteTexture.call(this, texture);
    };
  }`);
  return () => page.evaluate<number>('[...textureBytes.values()].reduce((sum, bytes) => sum + bytes, 0)');
}

/** The graphics card forgets everything, and is back after this time. */
export const loseContext = (page: Page, ms: number): Promise<void> =>
  page.evaluate(async (ms) => {
    const card = document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
    card.loseContext();
    await new Promise((done) => setTimeout(done, ms));
    card.restoreContext();
  }, ms);

/** Runs before the game: see `skipDrawing`. */
export const withoutDrawing = `{
  if (globalThis.document) {
    // What moves in the page itself would be put together sixty times a second.
    const still = new CSSStyleSheet();
    still.replaceSync('* { animation: none !important }');
    document.adoptedStyleSheets = [still];
  }
  const frameMs = 25;
  globalThis.requestAnimationFrame = (frame) => setTimeout(() => frame(performance.now()), frameMs);
  globalThis.cancelAnimationFrame = clearTimeout;
  for (const { prototype: card } of [WebGLRenderingContext, WebGL2RenderingContext]) {
    const { bindFramebuffer } = card;
    let target = null;
    card.bindFramebuffer = function (kind, buffer) {
      if (kind !== this.READ_FRAMEBUFFER) target = buffer;
      bindFramebuffer.call(this, kind, buffer);
    };
    for (const name of ['clear', 'drawArrays', 'drawElements', 'drawArraysInstanced', 'drawElementsInstanced']) {
      const draw = card[name];
      if (!draw) continue; // WebGL 1 knows two of them only by extensions
      card[name] = function (...args) {
        if (target || globalThis.isDrawing) draw.apply(this, args);
      };
    }
  }
  // Nobody listens either, and a minute of music takes as long to unpack as a story to be told.
  const player = globalThis.BaseAudioContext?.prototype;
  if (player) player.decodeAudioData = async function () { return this.createBuffer(1, this.sampleRate, this.sampleRate); };
}`;

/**
 * Call it before the game opens. The game runs as ever, but it is silent, and nothing is drawn onto the screen until `drawOnce`:
 * without a graphics card, drawing takes nearly all of a test's time. Frames come by a timer, or the browser would put
 * together the same picture again and again.
 */
export const skipDrawing = (page: Page, workers?: Workers): Promise<void> => prepare(page, workers, withoutDrawing);

/** A picture of one pixel. */
const dot = 'iVBORw0KGgoAAAANSUhEUgAAAAEAAAABCAAAAAA6fptVAAAACklEQVR42mNgAAAAAgAB5Sfe/AAAAABJRU5ErkJggg==';

/**
 * Runs after `withoutDrawing`, where nobody will ever look at a picture: they are neither fetched nor unpacked nor sent to the
 * card. Music is not even composed: on a fresh clone, stories would wait for that.
 */
export const withoutPictures = `{
  const dot = Uint8Array.from(atob('${dot}'), (letter) => letter.charCodeAt(0));
  const { fetch } = globalThis;
  globalThis.fetch = async (from, options) => {
    const address = from.url ?? from;
    if (/\\/assets\\/\\d+W\\/.*\\.webp/.test(address)) return new Response(dot, { headers: { 'content-type': 'image/png' } });
    return /\\/assets\\/sounds\\//.test(address) ? new Response(new Uint8Array(4)) : fetch(from, options);
  };
  const card = WebGL2RenderingContext.prototype;
  for (const name of ['clear', 'drawArrays', 'drawElements', 'drawArraysInstanced', 'drawElementsInstanced', 'texSubImage2D', 'generateMipmap']) card[name] = () => {};
  const { texImage2D } = card;
  card.texImage2D = function (...args) {
    if (args.at(-1) === null) texImage2D.apply(this, args); // a canvas of its own
  };
}`;

/** Call it before the game opens. What `skipDrawing` does, and no picture is there for `drawOnce`. All textures are tiny then: not for tests that count them. */
export async function neverDraw(page: Page): Promise<void> {
  await skipDrawing(page);
  await page.addInitScript(withoutPictures);
}

export const drawOnce = (game: Page | Worker): Promise<void> =>
  (game as Page).evaluate(async () => {
    Object.assign(globalThis, { isDrawing: true });
    if (globalThis.tessaron) globalThis.tessaron.game.stage.isNew = true; // a page that fails early has none
    await new Promise(requestAnimationFrame);
    Object.assign(globalThis, { isDrawing: false });
  });
