import { build } from 'esbuild';
import type { Browser } from 'playwright-core';
import type { SourceNode } from '../scenes/source.ts';

/** An empty page that has the engine, and nothing of the game. There, `strip.ts` is `small`. */
export async function bare(browser: Browser) {
  const { outputFiles } = await build({
    entryPoints: [`${import.meta.dirname}/strip.ts`],
    bundle: true,
    globalName: 'small',
    write: false,
    logLevel: 'error',
  });
  const page = await browser.newPage({ viewport: { width: 64, height: 64 } });
  await page.addScriptTag({ content: outputFiles[0]!.text });
  return page;
}

/** Keeps the compiler from following a scene down to its last child, as it does with all that is sent to a page. */
export const plain = (root: SourceNode) => root as never;
