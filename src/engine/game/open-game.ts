import { Category, logger } from '../../runtime/log.ts';
import { clamp } from '../../runtime/numbers.ts';
import { enableCompressedTextures } from '../content/compressed.ts';
import { Content } from '../content/content.ts';
import { Sounds } from '../media/sounds.ts';
import { type Platform, platformFor } from '../platform/platform.ts';
import { getWebGLInfo } from '../render/gl-info.ts';
import { contextOf, type Gl, isWebGl2 } from '../render/gl.ts';
import { Renderer } from '../render/renderer.ts';
import { Game } from './game.ts';
import { guarded } from './guarded.ts';

const log = logger('Game', Category.INIT);

declare global {
  /** A page's own watch over the frames. */
  var tessaronWebGLUtils: { trackFrame(isRunning: boolean, isContextReady: boolean, isFromWorker: boolean): void } | undefined;
}

/** Units of the shorter side of every screen. */
const short = 720;
/** Milliseconds. After a longer gap things go on where they were, instead of jumping ahead. */
const longestFrame = 100;

/** Shows a game on the canvas. What its scenes need is on its way; they wait for it. */
export function beginGame(canvas: HTMLCanvasElement): Game {
  const platform = platformFor(canvas);
  const game = new Game();
  const gl = show(game, platform);
  platform.listen(game);
  game.device = platform.device;
  game.canvas = canvas;
  Object.assign(game.apis, { graphics: `WebGL ${isWebGl2(gl) ? 2 : 1}`, audio: platform.speaker.api });
  log.info(`Graphics: ${JSON.stringify(getWebGLInfo(gl))}`);
  game.content = new Content(game, platform.files);
  const { downloads } = game.content;
  downloads.compressedTextures = enableCompressedTextures(gl);
  // An installed app that is out of sight may be frozen at any moment, and its downloads would fail.
  if (platform.isPWA) platform.onLeave((hasLeft) => (downloads.suspended = hasLeft));
  game.sounds = new Sounds(game, platform.speaker);
  game.buttonPressed.add(() => game.sounds.play('button'));
  game.touches.refused.add(() => game.sounds.play('refused'));
  game.content.start().then(
    () => game.sounds.prepare(),
    (error) => log.error('What every scene needs has not come', error),
  );
  import.meta.hot?.on('assets', () => void game.content.renew());
  return game;
}

/** The same, when everything is there that its scenes need at first. */
export async function openGame(canvas: HTMLCanvasElement): Promise<Game> {
  const game = beginGame(canvas);
  await game.content.start();
  return game;
}

/** Keeps a game in time with the screen. */
export function show(game: Game, platform: Platform): Gl {
  const { canvas } = platform;
  const gl = contextOf(canvas);
  const renderer = new Renderer(gl, game.stage);

  const fit = () => {
    const insets = platform.fit();
    const density = Math.min(canvas.width, canvas.height) / short;
    const isFiner = density !== game.density;
    game.density = density;
    game.safeArea = {
      left: insets.left / density,
      top: insets.top / density,
      right: insets.right / density,
      bottom: insets.bottom / density,
    };
    game.screen.place(0, 0, canvas.width / density, canvas.height / density);
    renderer.resize(game.screen, canvas);
    if (isFiner) game.repaint();
    game.resized.emit();
  };
  fit();
  platform.onResize(() => game.life.ended || fit());
  canvas.addEventListener('webglcontextlost', (event) => event.preventDefault()); // or it would never come back
  canvas.addEventListener('webglcontextrestored', () => game.life.ended || renderer.restore());
  game.life.own(() => {
    renderer.dispose();
    platform.dispose?.();
  });

  platform.onLeave((hasLeft) => {
    if (hasLeft === game.isPaused || game.life.ended) return;
    game.isPaused = hasLeft;
    game.stage.isNew = true; // a phone may have given the last picture away meanwhile
    (hasLeft ? game.paused : game.resumed).emit();
  });

  let last = performance.now();
  const frame = (now: number) => {
    if (game.life.ended) return;
    requestAnimationFrame(frame); // first of all, so that no failure can end it
    const ms = clamp(now - last, 0, longestFrame);
    last = now;
    const isReady = !gl.isContextLost();
    globalThis.tessaronWebGLUtils?.trackFrame(!game.isPaused, isReady, false);
    // Without a graphics card time stands still, or the player would miss what goes on meanwhile.
    if (game.isPaused || !isReady) return;
    guarded((ms) => game.frame(ms), ms);
    if (!game.life.ended) renderer.draw();
  };
  requestAnimationFrame(frame);
  return gl;
}
