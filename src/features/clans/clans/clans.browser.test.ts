import { test } from '../../../../tools/browser-test.ts';

test('one player founds a clan, another follows their invitation, and both see each other', async ({ open, openAnother }) => {
  const ann = await open('?screen=rich');
  await ann.tap('//iconBtn[.//iconTxt[@text = "CLANS"]]');
  await ann.tap('//createClanBtn');
  await ann.tap('//nameField');
  await ann.page.keyboard.type('Pearl Divers');
  for (const next of ['continueBtn', 'continueBtn', 'continueBtn', 'createCrewBtn']) await ann.tap(`//${next}`);
  await ann.see('//clanNameTxt[@text = "Pearl Divers"]');
  const members = async () => (await ann.all('//users//userBtn')).length;
  const before = await members();

  const id = (await ann.read('//clanTagTxt')).replace(/\D/g, '');
  const bo = await openAnother(`?screen=rich&join_clan_id=${id}&clan_type=PUBLIC`);
  await bo.tap('//clanMainBtn[.//clanMainTxt[@text = "JOIN"]]');
  await bo.see('//clanMainTxt[@text = "INVITE"]');
  await ann.until('to see who has come', async () => (await members()) > before);
});
