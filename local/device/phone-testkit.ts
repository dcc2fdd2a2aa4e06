/** For tests that play on the phone in a browser. `testkit.ts` starts its app without one. */

import type { Page, Request, Worker } from 'playwright-core';
import { expect } from 'vitest';

/** Where the game runs, as soon as this holds there. */
export async function phoneOf(page: Page, isReady: () => boolean): Promise<Worker> {
  await expect.poll(() => page.workers()[0]?.evaluate(isReady)).toBe(true);
  return page.workers()[0]!;
}

/** What a request tells the server. */
export const fieldOf = (form: Request, name: string) => new URLSearchParams(form.postData() ?? '').get(name);
