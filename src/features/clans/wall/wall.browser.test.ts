/*
 * Plays two members in two browser windows against one server, to check that messages cross, that
 * a repeated one isn't shown twice, and that tags in a message stay as typed.
 */
import { expect } from 'vitest';
import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';

/** Each window is another player, who opens the wall of the same clan. */
const wall = '?screen=feature&story=features/clans/wall/among residents';

/**
 * The keyboard types into whatever has the focus, so the field must be tapped first.
 */
async function say(player: Player, text: string): Promise<void> {
  await player.tap('//inputField');
  await player.page.keyboard.type(text);
  await player.tap('//sendBtn');
}

test('two windows are two members who read each other, and a message that arrives twice stands there once', async ({
  open,
  openAnother,
  server: { control },
}) => {
  const ann = await open(wall);
  const bo = await openAnother(wall);
  for (const player of [ann, bo]) await player.see('//messageTxt');
  const path = 'wall_service_path/wall/clan/9/messages';
  await control.trouble({ path, method: 'POST', drop: true, double: true });
  await say(bo, 'Hello Ann');
  const greeting = '//messageTxt[@text = "Hello Ann"]';
  await ann.see(greeting);
  const timesSent = async () => (await control.seen(path)).filter(({ fields }) => fields['text'] === 'Hello Ann').length;
  // Looking for a single copy proves something only after the server has received the text twice.
  await bo.until('to send it again', async () => (await timesSent()) === 2);
  await say(ann, 'Hello <b>Bo</b>');
  await bo.see('//messageTxt[@text = "Hello <b>Bo</b>"]');
  // Checked in the sender's window as well as the reader's, and only after Ann's later message has
  // reached Bo.
  for (const player of [ann, bo]) expect(await player.all(greeting)).toHaveLength(1);
});
