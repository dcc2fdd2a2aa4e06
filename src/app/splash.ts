import type { Splash } from '../shell/loading.ts';

/** Pages on the web have one. Apps draw theirs on the canvas, and take it away when the game has started. */
export function pageSplash(): Splash | undefined {
  const splash = globalThis.__native ? undefined : document.getElementById('splash');
  if (!splash) return undefined;
  return {
    leave() {
      splash.style.pointerEvents = 'none';
      splash.animate({ opacity: 0 }, { duration: 300, fill: 'forwards' }).onfinish = () => splash.remove();
    },
  };
}
