import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { ForeignPlayer } from '../../tools/foreign-browser.ts';
import { tile } from '../../tools/player.ts';
import { segments } from '../runtime/server/flags.ts';

const ready = '//spinLook[@state = "spin"]';

// Neither Debian's Firefox nor Safari's engine for Linux runs elsewhere.
test.skipIf(process.platform !== 'linux').for(['firefox', 'webkit'] as const)(
  'who plays in %s buys, takes a name and spins, and the graphics card complains of nothing',
  async (name, { server, onTestFinished }) => {
    await server.control.flags({ [segments.PLAYER_PROFILE]: true, [segments.PROFILE]: true });
    const player = await ForeignPlayer.open(name, server.url);
    onTestFinished(player.close);
    const me = await player.me();

    await player.click('//buyBtn');
    await player.click('//tile[.//txtBuy[@text = "$1.99"]]//btnBuy');
    await player.until('for the sheet of the store', () =>
      player.page.evaluate(() => {
        const pay = [...document.querySelectorAll<HTMLElement>('#purchase-sheet button')].find(
          ({ textContent }) => textContent === 'Pay nothing',
        );
        pay?.click();
        return pay !== undefined;
      }),
    );
    await player.click('//purchase//collectBtn');

    await player.click('//profileBtn');
    await player.see('//tutorialBtn');
    await player.until(
      'for the end of the hints',
      async () => !(await player.touch('//tutorialBtn')) && !(await player.sees('//tutorialBtn')),
    );
    await player.click('//editProfileBtn');
    await player.click('//nameField');
    await player.type(' of the Harbour');
    await player.click('//okBtn');
    await player.gone('//nameField');
    await player.click('//closeBtn');

    await server.control.force(me, 'nothing'); // by chance, a bonus game would wait to be played
    await player.click(tile('OLD TOWN CLASSIC'));
    await player.see(ready);
    const { balance } = await server.control.status(me);
    await player.click(`//spinBtn[.${ready}]`);
    await player.until('for the spin', async () => (await server.control.status(me)).balance !== balance);
    await player.see(ready);

    expect(await player.page.evaluate(() => document.querySelector('canvas')!.getContext('webgl2')!.getError())).toBe(0);
  },
);
