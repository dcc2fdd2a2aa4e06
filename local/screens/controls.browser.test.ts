/*
 * Drives the controls page in a real browser, first with mouse and keys, then with a finger on a
 * touch device. Where to press is worked out from the bounds of the live nodes, and the outcome is
 * read from the same nodes through the page's global `game`. Both tests wait until the first
 * button has a width, since before that there is nothing to aim at.
 */
import { expect } from 'vitest';
import type { Game } from '../../src/engine/game/game.ts';
import type { FieldNode } from '../../src/engine/input/field.ts';
import type { ListNode } from '../../src/engine/input/list.ts';
import type { SliderNode } from '../../src/engine/input/slider.ts';
import type { ToggleNode } from '../../src/engine/input/toggle.ts';
import type { TextNode } from '../../src/engine/text/text-node.ts';
import { test } from '../../tools/browser-test.ts';

/**
 * It exists in the page, not in the test's own process, so only functions handed to
 * `page.evaluate` or `page.waitForFunction` may use it.
 */
declare const game: Game;

/** Pixels of the window for one unit. */
const pixel = 0.5;

test('buttons, switch, slider, field and list answer mouse and keys', async ({ page }) => {
  await page.goto('/?screen=controls');
  await page.waitForFunction(() => 'game' in globalThis && game.screen.find('tapBtn')?.width);

  const middle = async (id: string) => {
    // The function runs in the page and sees no variables of the test, so the id is handed over as
    // an argument.
    const { x, y, width, height } = await page.evaluate((id) => game.screen.find(id)!.bounds(), id);
    // Bounds are in units, the mouse wants pixels: a node at x 100 and 130 wide is pressed at (100
    // + 65) * 0.5 = 82.5.
    return [(x + width / 2) * pixel, (y + height / 2) * pixel] as const;
  };
  const click = async (id: string) => page.mouse.click(...(await middle(id)));
  // `by` is in units as well, so 400 moves the mouse by 200 pixels.
  const drag = async (id: string, by: number) => {
    const [x, y] = await middle(id);
    await page.mouse.move(x, y);
    await page.mouse.down();
    await page.mouse.move(x + by * pixel, y, { steps: 4 });
    // Let go at once, a list flies on: the farther, the faster this computer has sent the moves. A finger that rests throws nothing.
    await page.waitForTimeout(150);
    await page.mouse.up();
  };
  // Two taps count to 2, and the disabled button must add none. The field comes last, so that it
  // has the focus for the keys that follow.
  for (const id of ['tapBtn', 'tapBtn', 'offBtn', 'switch', 'card', 'name']) await click(id);
  await page.keyboard.type('Old');
  // The text is replaced from outside while the player types, with the cursor after the 'M'.
  // Typing 'ar' there gives 'M' + 'ar' + 'a', 'Mara'; a field that held on to 'Old' or to its old
  // cursor would show something else.
  await page.evaluate(() => void Object.assign(game.screen.find('name')!, { text: 'Ma', cursorPosition: 1 }));
  await page.keyboard.type('ar');
  await page.keyboard.press('Enter');
  // Farther than the slider's 260 units, so the value has to stop at its upper end, 1.
  await drag('slider', 400);
  await drag('cards', -150);
  const cards = () => page.evaluate(() => (game.screen.find('cards') as ListNode).scroll);
  // Cards follow each other every 110 + 12 = 122 units, and the drag of 150 ends between two of
  // them. The list still moves to its place after the release, hence the polling.
  await expect.poll(cards).toBe(115); // the third one rests in the middle
  const seen = await page.evaluate(() => ({
    taps: (game.screen.find('tapsTxt') as TextNode).text,
    isOn: (game.screen.find('switch') as ToggleNode).checked,
    card: game.screen.find('card')!.state,
    hello: (game.screen.find('helloTxt') as TextNode).text,
    slider: (game.screen.find('slider') as SliderNode).value,
  }));
  expect(seen).toEqual({ taps: '2', isOn: true, card: 'open', hello: 'Hello, Mara!', slider: 1 });
});

test.extend({ device: { hasTouch: true, isMobile: true } })(
  'a finger that taps a field gets the keyboard, and keeps it until it taps something else',
  async ({ page }) => {
    await page.goto('/?screen=controls');
    await page.waitForFunction(() => 'game' in globalThis && game.screen.find('tapBtn')?.width);
    const tap = async (id: string) => {
      const { x, y, width, height } = await page.evaluate((id) => game.screen.find(id)!.bounds(), id);
      await page.touchscreen.tap((x + width / 2) * pixel, (y + height / 2) * pixel);
    };
    const seen = () =>
      page.evaluate(() => ({
        isTyping: document.activeElement?.tagName === 'INPUT',
        text: (game.screen.find('name') as FieldNode).text,
        taps: (game.screen.find('tapsTxt') as TextNode).text,
        height: game.screen.height,
      }));
    await tap('name');
    await page.waitForTimeout(500); // the browser makes a click of the tap, some time after it
    await page.keyboard.type('Ma');
    await page.setViewportSize({ width: 640, height: 170 }); // some browsers make the page as much smaller as the keyboard is high
    await page.waitForTimeout(500);
    await page.keyboard.type('ra');
    // The window has shrunk to 170 pixels, which would be 340 units, yet the game must keep its
    // 720 while the player types. No taps are counted, so the late click has hit no button.
    expect(await seen()).toEqual({ isTyping: true, text: 'Mara', taps: '0', height: 720 });
    await page.setViewportSize({ width: 640, height: 360 });
    await tap('tapBtn');
    // The tap on the button both takes the keyboard away and counts, and the text stays.
    expect(await seen()).toEqual({ isTyping: false, text: 'Mara', taps: '1', height: 720 });
  },
);
