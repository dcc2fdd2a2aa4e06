import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';

/** Each window is another player, who opens the wall of the same clan. */
const wall = '?screen=feature&story=features/clans/wall/among residents';

async function say(player: Player, text: string): Promise<void> {
  await player.tap('//inputField');
  await player.page.keyboard.type(text);
  await player.tap('//sendBtn');
}

test('two windows are two members who read each other', async ({ open, openAnother }) => {
  const ann = await open(wall);
  const bo = await openAnother(wall);
  await say(bo, 'Hello Ann');
  await ann.see('//messageTxt[@text = "Hello Ann"]');
  await say(ann, 'Hello <b>Bo</b>');
  await bo.see('//messageTxt[@text = "Hello <b>Bo</b>"]');
});
