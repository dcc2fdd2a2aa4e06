/** An album of 200 cards, twice as large as those of this game's seasons. */

import { frames, glide, inGame, scriptInFrame } from './game.ts';
import { least, measuredOnce, type Row, times } from './row.ts';

interface Numbered {
  readonly id: number;
}
/**
 * Moves the id out of the way of the original: 17 becomes 1000017. This works as long as the
 * server's own ids stay below a million.
 */
const again = <T extends Numbered>(one: T): T => ({ ...one, id: one.id + 1_000_000 });
const isSets = (key: string, value: unknown): value is readonly (Numbered & { readonly cards: readonly Numbered[] })[] =>
  key === 'sets' && Array.isArray(value);
/** The server's answer with each set a second time. */
const doubled = (answer: string): string =>
  JSON.stringify(
    JSON.parse(answer, (key, value: unknown) =>
      isSets(key, value) ? [...value, ...value.map((set) => ({ ...again(set), cards: set.cards.map(again) }))] : value,
    ),
  );

/**
 * Both rows below draw on this: one takes `opening`, the other `frame`.
 */
const measured = measuredOnce((run) =>
  inGame(run, 'development', async ({ newPage }) => {
    const page = await newPage({ width: 480, height: 270 });
    // Has to stand before `goto`, or the page could fetch the album before it is doubled.
    await page.route(/\/albums\/\d+\/config/, async (route) => {
      const response = await route.fetch();
      await route.fulfill({ response, body: doubled(await response.text()) });
    });
    await page.goto('/?screen=feature&story=features/albums/glim-cards/album');
    await page.waitForFunction(() => globalThis.told);
    // Opening is timed before the scrolling starts, so that neither figure contains the other's
    // work.
    const opening = await least(times(run, 5), () => page.evaluate(async () => (await told!).reopen()));
    await page.evaluate(async () => (await told!).rest());
    await glide(page, 'placeSetsItem');
    return { opening, frame: await scriptInFrame(page, frames(run)) };
  }),
);

export default [
  {
    what: 'Tap to an album of 200 cards, beside the aim',
    // The second figure isn't measured: 300 is the aim itself, in the place where other rows have
    // a rival.
    measure: async (run) => ({ ours: (await measured(run)).opening, plain: 300 }),
  },
  {
    what: 'Script in a frame of scrolling through it, beside the aim',
    measure: async (run) => ({ ours: (await measured(run)).frame, plain: 0.5 }),
  },
] satisfies Row[];
