import { steer } from '../local/server/control.ts';
import { launch } from './browser.ts';
import { skipDrawing } from './graphics-card.ts';
import { play } from './player.ts';
import { serveBundled } from './serve.ts';

/**
 * `npm run bot`, or for longer and with another seed `npm run bot 30 7`: for so many minutes something touches whatever can be
 * touched. It tells every error, and every screen that has not changed for a minute.
 */
const [minutes = 5, seed = Date.now() % 1000] = process.argv.slice(2).map(Number);
const patience = 60_000;

const game = await serveBundled();
await steer(game.server).flags({ ExploratoryBot: true });
const browser = await launch();
const page = await browser.newPage({ viewport: { width: 854, height: 480 } });
await skipDrawing(page);
const player = await play(page, `${game.url}?botSeed=${seed}`);
console.log(`Seed ${seed}, ${minutes} minutes`);

/** What stands over the game, such as the page of a payment, takes no touches of the game's own. */
async function answerPages(): Promise<void> {
  for (const frame of page.frames()) {
    const buttons = frame.locator('button:visible');
    const count = await buttons.count().catch(() => 0); // the frame may be gone
    if (count > 0)
      await buttons
        .nth(seen.size % count)
        .click({ timeout: 1000 })
        .catch(() => {});
  }
}

let [told, stuck, changedAt, before] = [0, 0, Date.now(), ''];
const seen = new Set<string>();
const end = Date.now() + minutes * 60_000;
while (Date.now() < end) {
  await page.waitForTimeout(2000);
  await answerPages();
  for (const complaint of player.complaints.slice(told)) console.log(`✗ ${complaint}`);
  told = player.complaints.length;
  const now = (await player.all('//*[@touchable][@id]').catch(() => [])).map(({ id }) => id).join(' ');
  if (now !== before) [before, changedAt] = [now, Date.now()];
  else if (Date.now() - changedAt > patience) {
    stuck++;
    changedAt = Date.now();
    const texts = (await player.all('//*[@text][@visible]')).map(({ text }) => text);
    console.log(`✗ No way out of: ${texts.join(' | ')}`);
  }
  seen.add(now);
}
console.log(`${seen.size} screens, ${told} errors and warnings, ${stuck} screens without a way out`);
await browser.close();
await game.close();
process.exitCode = told + stuck > 0 ? 1 : 0;
