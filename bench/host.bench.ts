import { launch } from '../tools/browser.ts';
import { serve } from '../tools/serve.ts';
import type { Row } from './row.ts';

const frames = 600;

/** Swipes through the hall on the phone's host. `ours` is what the host's functions need in each frame, `plain` the whole frame. */
async function swipe(): Promise<{ readonly ours: number; readonly plain: number }> {
  const [server, browser] = await Promise.all([serve({ forTests: true }), launch()]);
  try {
    const page = await browser.newPage({ viewport: { width: 1280, height: 720 } });
    const [phone] = await Promise.all([page.waitForEvent('worker'), page.goto(`${server.url}phone.html?screen=lobby`)]);
    while (!(await phone.evaluate(() => Boolean(Reflect.get(globalThis, 'game')?.screen.find('GameButton')))))
      await page.waitForTimeout(200);
    await phone.evaluate('globalThis.__name = (named) => named'); // this file's compiler calls it
    return await phone.evaluate((frames) => {
      const host = globalThis as unknown as Record<string, (...args: unknown[]) => unknown>;
      let inHost = 0;
      let depth = 0;
      const timed = (of: typeof host, name: string) => {
        const call = of[name]!;
        of[name] = (...args) => {
          const began = performance.now();
          depth++;
          try {
            return call.apply(of, args);
          } finally {
            if (--depth === 0) inHost += performance.now() - began;
          }
        };
      };
      const { __onFrame: frame, __nativeMouseEvent: touch } = host;
      for (const name of Object.keys(host).filter((name) => /^__(?!on)/.test(name) && typeof host[name] === 'function')) timed(host, name);
      const gl = document.getElementById('gameview') as HTMLCanvasElement;
      timed(gl.getContext('webgl2') as unknown as typeof host, 'texImage2D');

      const began = performance.now();
      touch!(1, 900, 300, 1);
      for (let i = 0; i < frames; i++) {
        touch!(3, 900 - 300 * Math.sin(i / 30), 300, 1);
        frame!();
      }
      touch!(2, 900, 300, 1);
      return { ours: inHost / frames, plain: (performance.now() - began) / frames };
    }, frames);
  } finally {
    await Promise.all([browser.close(), server.close()]);
  }
}

export default [{ what: "the phone host's part of a frame in the lobby", measure: swipe }] satisfies Row[];
