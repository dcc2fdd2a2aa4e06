import { launch } from '../tools/browser.ts';
import { play } from '../tools/player.ts';
import { serve } from '../tools/serve.ts';
import type { Row } from './row.ts';

/** ms between the login's first request and the moment when a finger could open a machine. */
async function toTheLobby(): Promise<number> {
  const [game, browser] = await Promise.all([serve({ forTests: true }), launch()]);
  let best = Infinity;
  for (let guest = 0; guest < 4; guest++) {
    const page = await (await browser.newContext({ viewport: { width: 1280, height: 720 } })).newPage();
    await (await play(page, game.url)).see('//GameButton[@touchable]');
    const time = await page.evaluate(() => {
      const requests = performance.getEntriesByType('resource');
      return performance.now() - requests.find(({ name }) => name.endsWith('/login'))!.startTime;
    });
    best = Math.min(best, time);
    await page.close();
  }
  await browser.close();
  await game.close();
  return best;
}

export default [
  { what: 'From login to a lobby that answers, beside the aim of 1 s', measure: async () => ({ ours: await toTheLobby(), plain: 1000 }) },
] satisfies Row[];
