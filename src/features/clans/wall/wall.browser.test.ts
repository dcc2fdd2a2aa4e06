import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { unlockLevelOf } from '../../../stand-in/calendar.ts';

const clans = '//iconBtn[.//iconTxt[@text = "CLANS"]]';
const chat = '//tabBtn[.//tabTxt[@text = "CHAT"]]';

async function write(player: Player, field: string, text: string): Promise<void> {
  await player.tap(field);
  await player.page.keyboard.type(text);
}

test('two windows are two members: one founds a clan, the other finds it, and they read each other', async ({ open, openAnother, server }) => {
  await server.control.flags({ [segments.CLANS]: true, [segments.WALL]: true });
  const grownUp = async (player: Player) => {
    await server.control.set(await player.me(), { level: unlockLevelOf(segments.CLANS) });
    return player;
  };
  const ann = await grownUp(await open());
  await ann.tap(clans);
  await ann.tap('//createClanBtn');
  await write(ann, '//nameField', 'Window Owls');
  for (let step = 0; step < 3; step++) await ann.tap('//continueBtn');
  await ann.tap('//createCrewBtn');
  await ann.tap(chat);

  const bo = await grownUp(await openAnother());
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
