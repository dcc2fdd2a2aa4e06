/** What a window on a desk has that a phone has not. */

import { env } from '../../native/environment.ts';
import { errorTracker } from '../../native/monitoring.ts';

declare global {
  /** Of the desktop's page, around the game. */
  var restartBrowser: (() => void) | undefined;
  /** Lays the page out anew. */
  var updateSize: (() => void) | undefined;
  /** Read by the program around the page. */
  var enableFrameProcessing: boolean | undefined;
  /** The page stands on the web, not in the program. */
  var isWeb: boolean | undefined;
}

/** Players play on production, whatever a test version has left behind. */
export function settleStage(): void {
  if (!env.release) return;
  localStorage.setItem('stage_label', 'Production');
  localStorage.setItem('stage_config_url', `${env.linkCdnProd}qp_crossplatform/config/prod.json`);
}

/** Analytics count from here, since the page may have waited for a login. */
export function noteStart(): void {
  app_vars.application_start_timestamp = Date.now();
  globalThis.isWeb = ['localhost', env.linkProd].includes(location.hostname);
}

/** Keeps the canvas as large as the window, until the game takes that over, and tells how fine the screen is. */
export function followWindow(canvas: HTMLCanvasElement): void {
  const fit = () => {
    canvas.width = innerWidth * devicePixelRatio;
    canvas.height = innerHeight * devicePixelRatio;
    Object.assign(canvas.style, { width: `${innerWidth}px`, height: `${innerHeight}px` });
    canvas.dispatchEvent(new Event('resize'));
  };
  const notePixelRatio = () => (app_vars.device_pixel_ratio = devicePixelRatio);
  fit();
  notePixelRatio();
  addEventListener('resize', notePixelRatio);
  addEventListener('resize', fit);
  canvas.addEventListener('game.client.started', () => removeEventListener('resize', fit));
}

/** The graphics card has dropped all pictures, and nothing can be shown any more. */
export function restartAfterLoss(): void {
  errorTracker.captureException(new Error('webglcontextlost'));
  globalThis.restartBrowser?.();
}
