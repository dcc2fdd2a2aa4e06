import type { Page } from 'playwright-core';
import type { Story } from '../src/stand-in/story.ts';
import { play } from './player.ts';

/** Of the browser itself, and of requests to features that are off. */
const harmless = /GL Driver Message|Nobody answers/;

/** Opens a story of the workbench in this page. `faults` gives what has gone wrong so far: errors, warnings, missing texts and pictures. */
export async function openStory(page: Page, address: string, path: string, { warns }: Story, query = '') {
  const { complaints } = await play(page, `${address}?screen=feature&story=${path}${query}`);
  await page.waitForFunction(() => globalThis.told !== undefined, undefined, { timeout: 90_000 });
  const failure = await page.evaluate(() =>
    told!.then(
      () => [],
      (error: Error) => [error.message],
    ),
  );
  const isOurs = (line: string) => !warns?.test(line) && !harmless.test(line);
  return {
    async faults(): Promise<string[]> {
      const missing = failure.length > 0 ? [] : await page.evaluate(async () => (await told!).missing());
      return [...new Set([...failure, ...[...complaints, ...missing].filter(isOurs)])];
    },
    /** Gives the nodes that are left. */
    close: () => page.evaluate(async () => (await told!).close()),
  };
}
