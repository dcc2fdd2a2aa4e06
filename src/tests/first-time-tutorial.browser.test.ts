import { expect } from 'vitest';
import { test } from '../../tools/browser-test.ts';
import { segments } from '../runtime/server/flags.ts';

test('the guide leads a new player into their first machine, also across a reload', async ({ open, server }) => {
  await server.control.flags({ [segments.ON_BOARDING_TUTORIAL]: true });
  const player = await open();
  const touch = (query: string) => player.until(`until ${query} is tapped`, () => player.touch(query));

  await touch('//welcomeBtn');
  await player.see('//bubbleTxt[contains(@text, "Free coins")]');
  await player.page.reload({ waitUntil: 'commit' });
  await player.see('//bubbleTxt[contains(@text, "Free coins")]');
  await touch('//ready/collectBtn');
  await touch('//tutorialBtn');
  await player.see('//haveFun');
  await player.see('//spinBtn[@touchable]');

  const { balance } = await server.control.status(await player.me());
  expect({ balance, faults: player.faults }).toEqual({ balance: 1_305_000, faults: [] });
});
