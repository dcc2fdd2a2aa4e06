/** On a desk the game loads behind a picture with a turning circle, drawn on two canvases of the page. */

import { loadImage } from '../../native/resources.ts';

const [screenFile, circleFile] = ['assets/screen.jpg', 'assets/cycle.png'];
const circleSize = 100;
const spinner = { tickMs: 30, degrees: 5 };

/** The largest part of a picture, around its middle, that has this ratio of width to height. */
export function cropCentered(width: number, height: number, ratio: number): [x: number, y: number, width: number, height: number] {
  const [across, down] = [Math.min(width, height * ratio), Math.min(height, width / ratio)];
  return [(width - across) / 2, (height - down) / 2, across, down];
}

/** The page's login may hold the canvas of the game, which must stay. */
function removeLogin(): void {
  const [login, game] = ['main_con', 'gameview'].map((id) => document.getElementById(id));
  if (game && login?.contains(game)) document.body.prepend(game); // below what covers it
  login?.remove();
}

/** Takes the place of the login until the game says "baseLoadingEnd", or the start fails: its message is drawn beneath. */
export async function coverWhileLoading(failed: AbortSignal): Promise<void> {
  const canvases: HTMLCanvasElement[] = [];
  let timer: ReturnType<typeof setInterval> | undefined;
  let isOver = false;
  const end = () => {
    isOver = true;
    clearInterval(timer);
    for (const canvas of canvases) canvas.remove();
  };
  const uncover = () => {
    end();
    removeLogin(); // when the picture has been slower than the game
    globalThis.updateSize?.();
  };
  document.addEventListener('baseLoadingEnd', uncover, { once: true });
  failed.addEventListener('abort', end);

  const add = (id: string, width: number, height: number, style: string) => {
    const canvas = Object.assign(document.createElement('canvas'), { id, width, height });
    canvas.style.cssText = `position: absolute; width: ${width}px; height: ${height}px; ${style}`;
    canvases.push(document.body.appendChild(canvas));
    return canvas.getContext('2d');
  };

  const screen = await loadImage(screenFile).catch(() => undefined); // then the circle turns over the page
  if (isOver) return;
  if (screen) {
    const crop = cropCentered(screen.naturalWidth, screen.naturalHeight, innerWidth / innerHeight);
    add('backgrounCanvas', innerWidth, innerHeight, 'top: 0px; left: 0px')?.drawImage(screen, ...crop, 0, 0, innerWidth, innerHeight);
  }
  removeLogin();

  const circle = await loadImage(circleFile);
  if (isOver) return;
  const pen = add('circleCanvas', circleSize, circleSize, 'margin: auto; inset: 0px; z-index: 10000');
  let angle = 0;
  timer = setInterval(() => pen && rotateCircle(pen, circle, (angle += spinner.degrees)), spinner.tickMs);
}

function rotateCircle(pen: CanvasRenderingContext2D, circle: HTMLImageElement, degrees: number): void {
  pen.resetTransform();
  pen.globalCompositeOperation = 'lighter';
  pen.globalAlpha = 0.9;
  pen.clearRect(0, 0, circleSize, circleSize);
  pen.translate(circleSize / 2, circleSize / 2);
  pen.rotate((degrees * Math.PI) / 180);
  pen.drawImage(circle, -circleSize / 2, -circleSize / 2, circleSize, circleSize);
}
