import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';

const clans = '//iconBtn[.//iconTxt[@text = "CLANS"]]';
const chat = '//tabBtn[.//tabTxt[@text = "CHAT"]]';

async function write(player: Player, field: string, text: string): Promise<void> {
  await player.tap(field);
  await player.page.keyboard.type(text);
}

test('two windows are two members: one founds a clan, the other finds it, and they read each other', async ({ open, openAnother }) => {
  const ann = await open('?screen=rich');
  await ann.tap(clans);
  await ann.tap('//createClanBtn');
  await write(ann, '//nameField', 'Window Owls');
  for (let step = 0; step < 3; step++) await ann.tap('//continueBtn');
  await ann.tap('//createCrewBtn');
  await ann.tap(chat);

  const bo = await openAnother('?screen=rich');
  await bo.tap(clans);
  await write(bo, '//searchField', 'Window Owls');
  await bo.tap('//searchBtn');
  await bo.tap('//clanItemBtn[.//clanItemNameTxt[@text = "Window Owls"]]//joinClanBtn');
  await bo.tap(chat);
  await write(bo, '//inputField', 'Hello Ann');
  await bo.tap('//sendBtn');
  await ann.see('//messageTxt[@text = "Hello Ann"]');

  await write(ann, '//inputField', 'Hello <b>Bo</b>');
  await ann.page.keyboard.press('Enter');
  await bo.see('//messageTxt[@text = "Hello <b>Bo</b>"]');
});
