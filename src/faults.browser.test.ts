import { expect } from 'vitest';
import { test, type TestServer } from '../tools/browser-test.ts';
import type { Player } from '../tools/player.ts';
import { Random } from './runtime/random.ts';
import { commas } from './runtime/words.ts';

const size = { width: 640, height: 360 };

/** All that goes wrong on the way, each until it is over. */
const faults: Readonly<Record<string, (player: Player, server: TestServer) => Promise<unknown>>> = {
  async 'the server restarts'({ page }, server) {
    await server.restart(() => page.waitForTimeout(1000));
  },
  async 'the server has forgotten the session'(player, server) {
    await server.control.revoke(await player.me());
  },
  async 'the server falls silent'(_, server) {
    await server.control.silence();
  },
  async 'the network is gone'({ page }) {
    await page.context().setOffline(true);
    await page.waitForTimeout(1000);
    await page.context().setOffline(false);
  },
  async 'answers come late'(_, server) {
    await server.control.trouble({ path: 'main', delay: 3000, times: 2 });
  },
  async 'an answer gets lost'(_, server) {
    await server.control.trouble({ path: 'main', drop: true });
  },
  async 'half an answer arrives'(_, server) {
    await server.control.trouble({ path: 'main', halve: true });
  },
  async 'the graphics card forgets everything'({ page }) {
    await page.evaluate(async () => {
      const card = document.querySelector('canvas')!.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
      card.loseContext();
      await new Promise((done) => setTimeout(done, 500));
      card.restoreContext();
    });
  },
  async 'the player looks at another tab'({ page }) {
    const hide = (isHidden: boolean) =>
      page.evaluate((isHidden) => {
        Object.defineProperties(document, {
          hidden: { value: isHidden, configurable: true },
          visibilityState: { value: isHidden ? 'hidden' : 'visible', configurable: true },
        });
        document.dispatchEvent(new Event('visibilitychange'));
      }, isHidden);
    await hide(true);
    await page.waitForTimeout(1000);
    await hide(false);
  },
  async 'the window is turned'({ page }) {
    await page.setViewportSize({ width: size.height, height: size.width });
    await page.waitForTimeout(500);
    await page.setViewportSize(size);
  },
};

const machine = '//sceneIconRoot[.//nameTxt[@text = "OLD TOWN CLASSIC"]]/GameButton';
const spin = ['//spinBtn', '//spinLook[@state = "spin"]'] as const;
const reload = 'reload';
/** What the player taps, and what he sees then. */
const road = [
  ['//collectBtn', '//timerTxt'],
  [machine, '//betTxt[@text]'],
  spin,
  spin,
  ['//homeBtn', machine],
  [reload, machine],
  [machine, '//betTxt[@text]'],
  spin,
  spin,
  spin,
] as const;

/** Another number shows another series of faults: `SEED=7 npm test`. */
const random = new Random(Number(process.env['SEED'] ?? 1));

test('whatever happens on the way, the game comes back and no coin is lost', { timeout: 180_000 }, async ({ open, server }) => {
  const player = await open();
  const { page } = player;
  const sees = async (query: string) => (await player.all(query)).some(({ visible }) => visible);
  /** What tells of trouble is tapped away meanwhile, be it in the game or on the page that could not load it. */
  const until = (what: string, holds: () => Promise<boolean>) =>
    expect
      .poll(
        async () => {
          if (await page.isVisible('#sorry')) await page.click('#sorry');
          return !(await player.touch('//okBtn | //mainBtn')) && holds();
        },
        { timeout: 50_000, interval: 100, message: what },
      )
      .toBe(true);
  const showsAllCoins = async () => sees(`//coinsTxt[@text = "${commas((await server.control.status(await player.me())).balance)}"]`);

  await player.see('//collectBtn');
  const happenings = random.shuffle(Object.entries(faults));
  for (const [step, [button, goal]] of road.entries()) {
    const [fault, happen] = happenings[step]!;
    if (button === reload) await page.reload({ waitUntil: 'commit' });
    else await until(`${button} can be tapped`, () => player.touch(button));
    await page.waitForTimeout(random.next(300));
    await happen(player, server);
    await until(`${goal} is there although ${fault}`, async () => {
      if (await sees(goal)) return showsAllCoins();
      if (button !== reload) await player.touch(button);
      return false;
    });
    await player.hurry(10);
  }

  await server.control.calm();
  await server.control.force(await player.me(), 'win');
  await until('a spin can begin', () => player.touch('//spinBtn'));
  await until('it wins', () => sees('//winTxt[@text != "0"]'));
  await until('the coins are right', showsAllCoins);
});

test('a machine whose code has not come is there after a new start', async ({ open }) => {
  const player = await open();
  const code = '**/machines/1/machine.ts';
  await player.page.route(code, (route) => route.abort());
  await player.tap(machine);
  await player.see('//mainBtn');
  await player.page.unroute(code);
  await player.tap('//mainBtn');
  await player.tap(machine);
  expect(await player.read('//betTxt[@text]')).toBe('1,000');
});
