/** What a window on a desk has that a phone has not. */
import { env } from '../../host/environment.ts';
import { errorTracker } from '../../host/monitoring.ts';
import { plugin, tryToAsk } from '../../host/plugins.ts';

/** Players play on production, whatever a test version has left behind. */
export function settleStage(): void {
  if (!env.release) return;
  localStorage.setItem('stage_label', 'Production');
  localStorage.setItem('stage_config_url', `${env.linkCdnProd}qp_crossplatform/config/prod.json`);
}

/** Keeps the canvas as large as the window, until the game takes that over, and tells how fine the screen is. */
export function followWindow(canvas: HTMLCanvasElement): void {
  const fit = () => {
    canvas.width = innerWidth * devicePixelRatio;
    canvas.height = innerHeight * devicePixelRatio;
  };
  const notePixelRatio = () => (app_vars.device_pixel_ratio = devicePixelRatio);
  fit();
  notePixelRatio();
  addEventListener('resize', notePixelRatio);
  addEventListener('resize', fit);
  canvas.addEventListener('game.client.started', () => removeEventListener('resize', fit));
}

let isFullScreen = false;

/** The game asks for it on its canvas, and hears there what has become of it. */
export function toggleFullScreen(canvas: HTMLCanvasElement & { onFullScreenChanged?(isFull: boolean): void }): void {
  if (!plugin('shell')) return;
  const isFull = (isFullScreen = !isFullScreen);
  void tryToAsk('shell', (shell) => shell.setFullScreen(isFull)); // it refuses when the player has left by Escape already
  canvas.onFullScreenChanged?.(isFull);
}

/** The graphics card has dropped all pictures, and nothing can be shown any more. */
export function restartAfterLoss(): void {
  errorTracker.captureException(new Error('webglcontextlost'));
  plugin('shell')?.restartBrowser();
}
