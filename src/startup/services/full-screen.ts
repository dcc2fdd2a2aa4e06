declare global {
  /** Of a page that does it in its own way, as the desktop's. */
  var enterFullScreen: (() => void) | undefined;
  var exitFullScreen: (() => void) | undefined;
}

const ofBrowser = {
  enter: () => void document.documentElement.requestFullscreen().catch(() => {}), // an event tells of it
  exit: () => void document.exitFullscreen().catch(() => {}),
};

/** The game asks for it on its canvas, and hears there what has become of it. */
export function offerFullScreen(canvas: HTMLCanvasElement & { onFullScreenChanged?(isFull: boolean): void }): void {
  let isFull = false;
  const tell = (isFullNow: boolean) => {
    if (isFullNow === isFull) return;
    isFull = isFullNow;
    canvas.onFullScreenChanged?.(isFull);
  };
  canvas.addEventListener('toggleFullScreen', () => {
    const { enterFullScreen = ofBrowser.enter, exitFullScreen = ofBrowser.exit } = globalThis;
    if (isFull) exitFullScreen();
    else enterFullScreen();
    tell(!isFull);
  });
  // The player may leave by Escape, and the browser may refuse.
  for (const event of ['fullscreenchange', 'fullscreenerror'])
    document.addEventListener(event, () => tell(Boolean(document.fullscreenElement)));
}
