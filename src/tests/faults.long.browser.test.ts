import { describe, expect } from 'vitest';
import { test, withhold } from '../../tools/browser-test.ts';
import { type Fault, networkFaults, pageFaults } from '../../tools/faults.ts';
import { FirstMinutes } from '../../tools/first-minutes.ts';
import { tile } from '../../tools/player.ts';
import { seed } from '../../tools/test-luck.ts';
import { Random } from '../runtime/random.ts';

test.override({ isOnline: true });

/** Another number shows another series of faults: `SEED=7 npm test browser`. */
const random = new Random(seed);

test('whatever happens on the way, the game comes back and no coin is lost or made', async ({ open, server }) => {
  const player = await open();
  const { page } = player;
  const walk = new FirstMinutes(player, server);
  const me = await player.me();
  /** What tells of trouble, or shows a newcomer round, is tapped away, be it in the game or on the page that could not load it. */
  const dismiss = async () => {
    if (await page.isVisible('#client_error_ok_btn')) {
      await page.click('#client_error_ok_btn');
      return true;
    }
    const buttons = ['okBtn', 'mainBtn', 'leftBtn', 'skipBtn', 'closeBtn', 'tutorialBtn'];
    for (const id of buttons) if (await player.touch(`//${id}`)) return true; // some popups have two of them
    return false;
  };
  const soon = (work: () => Promise<unknown>) => page.waitForTimeout(random.next(300)).then(work);

  const restart: Fault = () => server.restart(() => page.waitForTimeout(1000));
  const happenings = random.shuffle(Object.entries({ ...networkFaults('main'), ...pageFaults, 'the server restarts': restart }));
  for (const [i, { name, take, goal }] of walk.steps.entries()) {
    const [fault, happen] = happenings[i % happenings.length]!;
    const step = () => player.until(`until the player ${name}, although ${fault}`, async () => !(await dismiss()) && take());
    const trouble = () => player.until(`until ${fault}`, () => happen(player, server.control).then(() => true)); // a page that loads has no canvas yet
    const isReload = name === 'comes again'; // a script that runs in the page while it goes may never answer
    await (isReload ? step().then(trouble) : Promise.all([soon(step), soon(trouble)]));
    await player.until(`for ${goal} after the player ${name}, although ${fault}`, async () => {
      if (await player.sees(goal).catch(() => false)) return true; // the page may say that the game has not come
      if (!(await dismiss()) && !isReload) await take(); // they try again
      return false;
    });
  }

  await player.until('for all coins', async () => !(await dismiss()) && walk.showsAllCoins());
  const { bonuses, spins } = await walk.booked();
  expect({ me: await player.me(), bonuses }).toEqual({ me, bonuses: 1 });
  expect(spins).toBeGreaterThan(0);
  expect(spins).toBeLessThanOrEqual(walk.spins);
});

describe('with a file of the sources missing', () => {
  test.override({ isBundled: false });

  test('a machine whose code has not come is there after a new start', async ({ page, open }) => {
    const give = await withhold(page, 'machines/1/machine.ts');
    const player = await open();
    await player.tap(tile('OLD TOWN CLASSIC'));
    await player.see('//mainBtn');
    await give();
    const anew = page.waitForEvent('framenavigated'); // until then, the old lobby might take the next tap
    await player.tap('//mainBtn');
    await anew;
    await player.tap(tile('OLD TOWN CLASSIC'));
    expect(await player.read('//betTxt[@text]')).toBe('5,000');
  });
});
