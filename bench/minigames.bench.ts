/** What a frame of the fullest mini games costs, beside one of a machine that spins by itself. */

import type { Page } from 'playwright-core';
import { frames, inGame, scriptInFrame, spinning } from './game.ts';
import { measuredOnce, type Row, type Run } from './row.ts';

/** The player looks at the picture, and has not found anything yet. */
async function searching(run: Run, page: Page): Promise<number> {
  await page.goto('/?screen=feature&story=minigames/hidden-object/the study');
  await page.waitForFunction(() => globalThis.told);
  await page.evaluate(async () => (await told!).rest());
  return scriptInFrame(page, frames(run));
}

const balls = 30;
/** They are in the air for a few seconds only, so there is little time to warm up. */
async function falling(page: Page): Promise<number> {
  await page.evaluate(async () => {
    await (await told!).close();
    void tellStory('minigames/pachinko/jackpot balls');
  });
  const haveBurstOut = (many: number) => {
    const { api, game } = globalThis.tessaron ?? {};
    if (!game || !api?.nodes('//pachinko//balls').some(({ children }) => children.length >= many)) return false;
    game.framePulse.timeScale = 0;
    return true;
  };
  await page.waitForFunction(haveBurstOut, balls);
  // A story hurries on its way, so the sounds are still coming. They are no part of a frame.
  await page.evaluate(async () => {
    const { sounds, framePulse } = tessaron!.game;
    await sounds.prepare();
    framePulse.timeScale = 1;
  });
  return scriptInFrame(page, { warm: 30, timed: 120 });
}

const measured = measuredOnce((run) =>
  inGame(run, 'development', async ({ newPage }) => {
    const page = await newPage({ width: 320, height: 180 });
    return { searching: await searching(run, page), falling: await falling(page) };
  }),
);

export default [
  {
    what: 'A frame of a picture with 50 things to find, beside auto spin',
    measure: async (run) => ({ ours: (await measured(run)).searching, plain: await spinning(run) }),
  },
  {
    what: `A frame of pachinko with ${balls} balls, beside auto spin`,
    measure: async (run) => ({ ours: (await measured(run)).falling, plain: await spinning(run) }),
  },
] satisfies Row[];
