import { test } from '../../../../tools/browser-test.ts';
import type { Player } from '../../../../tools/player.ts';
import { segments } from '../../../runtime/server/flags.ts';
import { nameOf } from '../../../stand-in/names-and-avatars.ts';

/** The owl explains the inbox once. */
async function hearTheOwl(player: Player): Promise<void> {
  for (const words of ['Collect', 'Send']) {
    await player.see(`//bubbleTxt[starts-with(@text, "${words}")]`);
    await player.tap('//tutorialBtn'); // anywhere, as soon as the owl listens
  }
}

test('two players send each other a gift, and both see it arrive', async ({ open, openAnother, server }) => {
  await server.control.flags({ inbox: true, [segments.PLAYER_PROFILE]: true, [segments.PROFILE]: true });
  const ann = await open();
  await ann.see('//menuBtn');
  const bo = await openAnother();

  await bo.tap('//menuBtn');
  await server.control.set((await server.control.player())!, { level: 2 }); // who has never played can't give
  await bo.tap('//itemBtn[.//captionTxt[@text = "INBOX"]]');
  await hearTheOwl(bo);
  await bo.tap('//inboxTabs/send');
  await bo.tap('(//sendItemsHolder//sendBtn)[1]');
  await Promise.all([ann.tap('//noticeBtn'), bo.tap('//sendGiftsPopup//sendBtn')]); // the notice goes after some seconds
  await bo.tap('//leftBtn');
  await bo.tap('//inboxTabs/collect');

  await hearTheOwl(ann);
  await ann.tap('(//innerItems//collectAndGiftBackBtn)[1]');
  const gift = `//innerItems//titleTxt[@text = "${nameOf(await ann.me())}"]`;
  await bo.until('for the gift that comes back', async () => (await bo.all(gift)).length > 0);
});
